/*
 * Answers a click with a device tap, if Feedback is set, and the sound in Audio; an object without
 * a Selectable counts as unlocked.
 */
#include "framework/ui/ClickHandler.h"

#include "engine/ui/Selectable.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/Game.h"
#include "framework/device/Device.h"

namespace KorvaneFramework::Runtime {

void ClickHandler::OnPointer(Engine::PointerEventKind, Engine::PointerEvent&) {
    const auto* control = Get<Engine::Selectable>();
    if (control && !control->IsInteractable()) return;
    if (Feedback) Device::Tap();
    Game::GetFrameworkComponent<AudioComponent>()->PlayUISound(Audio);
}

} // namespace KorvaneFramework::Runtime
