/*
 * Lets a conversation act on the level: go on in another one, drop a missile, fill a car or play
 * an animation on the map. LoadLevel and CreateMissile clear the dialog's box first and hold the
 * conversation until their work is done; the other two end in the same step. Objects are looked up
 * when the command is entered, so what is missing by then is mostly passed over.
 */
#include "story/flowchart/LevelCommands.h"

#include "battle/ai/ActionSystem.h"
#include "battle/hazards/MissileController.h"
#include "battle/world/LevelAttempt.h"
#include "levels/BattleFlow.h"
#include "levels/LevelSystem.h"
#include "levels/map/LevelScene.h"
#include "story/flowchart/EntityVariable.h"
#include "story/flowchart/Flowchart.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

Routine LoadLevel::Enter(Flowchart& flow) const {
    const LevelDataConfig* level = ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(LevelId);
    // Checked before anything is ended: with an unknown level or one without a scene, the
    // conversation simply goes on here.
    if (!level || level->Scene.empty()) co_return;
    flow.ClearView();
    const LevelAttempt& attempt = LevelAttempt::Current();
    // The figures are copied now, while this attempt is still the current one, and handed to
    // whichever attempt is current just before the new level starts.
    const auto takeAlong = [figures = attempt.LevelAnalyzeData] { LevelAttempt::Current().LevelAnalyzeData = figures; };
    // Gone as soon as the way has been gone, or refused because another level is on its way.
    auto journey = std::make_shared<int>();
    // The callback holds the only lasting share of journey, so this expires when the callback is
    // destroyed, whether it ran or not.
    const std::weak_ptr<int> isTravelling = journey;
    BattleFlow::EndLevel([level, takeAlong, journey, difficulty = attempt.Difficulty] {
        LevelSystem::StartLevel(*level, {.OnBeforeStart = takeAlong}, difficulty);
    });
    // Without this, the routine's own share would keep isTravelling alive and the wait below would
    // never end.
    journey.reset();
    const auto isThere = [&] { return isTravelling.expired() && Game::HUD->Loading->IsOpen(); };
    co_await Until(isThere);
}

Routine CreateMissile::Enter(Flowchart& flow) const {
    Object* scene = LevelSystem::CurrentScene();
    if (!scene) co_return;
    flow.ClearView();
    const AssetHandle load = Assets::Instantiate(Missile, *scene);
    Ref<MissileController> missile;
    const auto aim = [&](const AssetHandle& done) { // before its first frame: one without an aim explodes
        missile = done.Instance() ? done.Instance()->Get<MissileController>() : nullptr;
        if (!missile) return;
        missile->Owner().SetWorldPosition(StartPoint);
        missile->StartPoint = StartPoint;
        missile->AttackPoint = AttackPoint;
    };
    load.OnComplete(&flow, aim);
    co_await Completed(load);
    // A missile that failed to load, or that is already gone, counts as fallen; otherwise the
    // conversation would hang.
    const auto isOver = [&] { return !missile || missile->IsExplosion; };
    co_await Until(isOver);
}

Routine AddPassenger::Enter(Flowchart&) const {
    const Entity vehicle = EntityVariable::Find(Vehicle);
    // Count=3 appends three equal passengers; zero or less appends none.
    for (int i = 0; i < Count; ++i) World::Current().Append(vehicle, Passenger{UnitId, true, true});
    co_return;
}

Routine PlayLevelSceneUnlockAnimator::Enter(Flowchart&) const {
    if (LevelScene::Current) LevelScene::Current->UnlockMapAnimator->Play(AnimationName);
    co_return;
}

} // namespace Dusktide
