#include "story/events/OpenTipDialog.h"

#include "battle/world/TimeSystem.h"
#include "engine/ui/CanvasElement.h"
#include "engine/ui/EventSystem.h"
#include "framework/utility/Coroutine.h"
#include "game/CenterControlComponent.h"
#include "game/Game.h"
#include "levels/LevelSystem.h"
#include "levels/touch/SpawnQuad.h"
#include "ui/PlacementTipDialog.h"
#include "ui/hud/Main.h"

namespace Dusktide {

namespace {

// The hint asks for a tap on the field: the one that answers it counts.
Routine SummonWhenFighting(Ref<LevelAttempt> attempt, Float2 at) {
    while (attempt && !CenterControlComponent::IsLevelStart) co_await NextFrame();
    if (attempt) SpawnQuad::Instance().SpawnZombie(at);
}

} // namespace

Routine OpenTipDialog::Invoke() const {
    TimeSystem::Pause();
    const auto tap = std::make_shared<std::optional<Float2>>();
    const DialogHandle tip = Dialog::OpenDialog<PlacementTipDialog>({}, [tap](PlacementTipDialog& dialog) {
        dialog.ExitBtn->Clicked.Add(nullptr, [tap] { *tap = EventSystem::PointerPosition(); });
    });
    co_await Closed(tip);
    TimeSystem::Resume();
    if (*tap && CanvasElement::Of(KorvaneGame::Game::MainHUD->Field->Owner()).Contains(**tap))
        KorvaneFramework::Runtime::Utility::Coroutine::Run(SummonWhenFighting(LevelSystem::Attempt(), **tap));
}

} // namespace Dusktide
