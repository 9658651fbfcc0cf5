/*
 * Shows a hint about placement and turns the tap that closes it into a summons, if it lies on the
 * field. The summons runs as a routine of its own, so this event ends without waiting for the
 * level to start.
 */
#include "story/events/OpenTipDialog.h"

#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/ui/CanvasElement.h"
#include "engine/ui/EventSystem.h"
#include "framework/utility/Coroutine.h"
#include "levels/hud/Main.h"
#include "levels/touch/SpawnQuad.h"
#include "tables/Game.h"
#include "ui/PlacementTipDialog.h"

namespace Dusktide {

namespace {

// The hint asks for a tap on the field: the one that answers it counts.
Routine SummonWhenFighting(Ref<LevelAttempt> attempt, Float2 at) {
    while (attempt && !LevelAttempt::Current().IsLevelStart) co_await NextFrame();
    // The Ref is empty if the attempt has ended during the wait; the loop stops then too, and
    // nothing is summoned.
    if (attempt) SpawnQuad::Instance().SpawnZombie(at);
}

} // namespace

Routine OpenTipDialog::Invoke() const {
    const TimeSystem::Hold hold;
    // Shared between the button's handler and this routine. It stays empty if the dialog closes
    // without its exit button.
    const auto tap = std::make_shared<std::optional<Float2>>();
    const DialogHandle tip = Dialog::OpenDialog<PlacementTipDialog>({}, [tap](PlacementTipDialog& dialog) {
        dialog.ExitBtn->Clicked.Add(nullptr, [tap] { *tap = EventSystem::PointerPosition(); });
    });
    co_await Closed(tip);
    if (*tap && CanvasElement::Of(Game::MainHUD->Field->Owner()).Contains(**tap))
        KorvaneFramework::Runtime::Utility::Coroutine::Run(SummonWhenFighting(&LevelAttempt::Current(), **tap));
}

} // namespace Dusktide
