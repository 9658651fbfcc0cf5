#include "ui/widgets/ClickListener.h"

#include "engine/core/Log.h"

namespace Dusktide {

// The actions may wait for the next tap right away.
void ClickListener::Invoke() {
    for (const auto& action : std::exchange(ClickCallback, {})) Guard("click", action);
}

} // namespace Dusktide
