#include "framework/debug/Log.h"
#include "shell/control/CenterControlComponent.h"

namespace Dusktide {

void CenterControlComponent::SetLevelMapVisible(bool visible) {
    KorvaneFramework::Log::Info(visible ? "The level map is shown." : "The level map is hidden.");
}

} // namespace Dusktide
