#include "story/events/OpenTipDialog.h"

#include "battle/world/TimeSystem.h"
#include "ui/PlacementTipDialog.h"

namespace Dusktide {

Routine OpenTipDialog::Invoke() const {
    TimeSystem::Pause();
    const DialogHandle tip = Dialog::OpenDialog<PlacementTipDialog>();
    co_await Closed(tip);
    TimeSystem::Resume();
}

} // namespace Dusktide
