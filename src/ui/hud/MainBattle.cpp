/*
 * Connects the main screen with the running battle. ListenToGoals subscribes to the goals and the
 * level's counts; from then on their signals add, refresh and remove the goal rows and indicators.
 * RefreshStage reads alert, clock and stage from shared state whenever it is called.
 * SwitchGameSpeed and OnFixedUpdate share TimeSystem's speed and remaining double time: the one
 * changes the speed, the other shows it, uses up the time and switches back at the end.
 */
#include "battle/ai/AlertSystem.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/units/StaticUnit.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "framework/localization/LocalizationComponent.h"
#include "game/CenterControlComponent.h"
#include "game/Game.h"
#include "levels/GoalComponent.h"
#include "levels/LevelSystem.h"
#include "levels/dialogs/SpeedDoubleAdDialog.h"
#include "levels/hud/GoalHUDItem.h"
#include "levels/hud/GoalIndicator.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/sprites/SpriteData.h"
#include "ui/ResourceComponent.h"
#include "ui/hud/Main.h"
#include "ui/widgets/Flashing.h"

// The battle's part of the main screen: goals, stages, figures and the speed of the game.

namespace Dusktide {

using KorvaneGame::Game;

namespace {

// Goals that are somewhere on the map.
bool HasPlace(const RunTimeGoal& goal, const GoalBindData& subGoal) {
    // Goals of these types get no indicator, whatever their target. The others get one only as
    // part of a main goal that does not hide it.
    switch (subGoal.SubGoal->GoalType) {
    case GoalType::KillAll:
    case GoalType::Time:
    case GoalType::Complete:
    case GoalType::LightHousePower:
    case GoalType::GoalValue:
    case GoalType::Comment:
        return false;
    default:
        return goal.Goal->LevelGoalType == LevelGoalType::Main && !goal.Goal->HideIndicator;
    }
}

void AddHeadIndicator(Entity target) {
    // The sprite's height places the mark above the head, so a target without a sprite gets none.
    // Units and static units get different marks, other entities none.
    const SpriteUv* sprite = TryGet<SpriteUv>(target);
    if (!sprite) return;
    const bool isUnit = World::Current().Has<UnitData>(target);
    if (!isUnit && !World::Current().Has<StaticUnit>(target)) return;
    using enum EcsParticleSystem::SpriteSheetParticleValue;
    SpriteSheetParticleSystem::CreateParticle(World::Current(), {.Id = isUnit ? KillTarget : DestructibleTarget,
                                                                 .Position = {0, sprite->QuadScale.Y, -0.1f},
                                                                 .Parent = target});
}

std::string Clock(float seconds) {
    // Cuts off the fraction: 125.9 becomes 125 and shows as 2:05.
    const int whole = static_cast<int>(seconds);
    return Format("{0}:{1:00}", whole / 60, whole % 60);
}

} // namespace

void Main::ListenToGoals() {
    GoalComponent& goals = *Game::Goal;
    goals.OnRefreshLevelName.Add(this, [this] { RefreshLevelName(); });
    if (goals.LevelDataConfig) RefreshLevelName(); // the first level may have begun together with this screen
    goals.OnAddMission.Add(this, [this](const RunTimeGoalPtr& goal) { AddMission(goal); });
    // The second way to AddIndicatorLogic, for a target announced by itself; AddMission handles
    // those that a sub-goal already lists.
    goals.OnAddIndicator.Add(this, [this](const RunTimeGoalPtr& goal, const GoalBindDataPtr& subGoal, Entity target) {
        AddIndicatorLogic(goal, subGoal, target);
    });
    goals.OnRefreshMission.Add(this, [this] { RefreshMission(); });
    goals.OnDestroyAllMission.Add(this, [this] { DestroyAllMission(); });
    LevelSystem::OnCountsChanged.Add(this, [this] {
        StatisticsInfo->Content = Format(Game::Localization->GetScriptString("[Main.1c092306719a04a1f22fadacaf528094]"),
                                         LevelSystem::ZombieCount, LevelSystem::HumanCount, LevelSystem::DeadCount);
    });
}

void Main::AddMission(const RunTimeGoalPtr& goal) {
    if (goal->Goal->NeedHide) return;
    for (const GoalBindDataPtr& subGoal : goal->SubGoalBindDataList) {
        // Set before the check below, so a time sub-goal that gets no row carries the flag too.
        // Hidden goals have returned by now and do not get it.
        subGoal->AddIndicator = true;
        // The time of a goal stands in the rows of its other sub-goals.
        if (subGoal->SubGoal->GoalType == GoalType::Time && goal->SubGoalBindDataList.size() > 1) continue;
        Object& row = GoalHUDItemPrefab->Clone(*GoalList);
        row.SetActive(true);
        row.Get<GoalHUDItem>()->Init(goal, subGoal);
        subGoal->GoalHUD = &row;
        for (const EntityGoal& target : subGoal->EntityGoals) AddIndicatorLogic(goal, subGoal, target.Entity);
    }
    // Fills the new rows and decides whether the panel is visible, even if this goal has added
    // none.
    RefreshMission();
}

void Main::AddIndicatorLogic(const RunTimeGoalPtr& goal, const GoalBindDataPtr& subGoal, Entity target) {
    // The mark over the head does not depend on HasPlace: a unit to be killed in a KillAll goal
    // gets the mark but no indicator.
    AddHeadIndicator(target);
    if (!HasPlace(*goal, *subGoal)) return;
    Object& indicator = GoalIndicatorItem->Clone(*GoalIndicatorRoot);
    indicator.SetActive(true);
    indicator.Get<GoalIndicator>()->Init(goal, subGoal, target);
}

void Main::RefreshMission() {
    bool isAnyShown = false;
    for (GoalHUDItem* row : GoalList->GetAllInChildren<GoalHUDItem>()) {
        row->UpdateData();
        isAnyShown = true;
    }
    MissionGameObject->SetActive(isAnyShown);
}

void Main::RefreshStage() {
    const GoalComponent& goals = *Game::Goal;
    AlertIndicator->Refresh(AlertSystem::AlertStatus.Value);
    StageTime->Content = Clock(goals.LevelTime);
    // At -1 there is no stage to show; the alert and the clock are already up to date, and the
    // picture stays as it was.
    if (goals.CurrentStage == -1) return;
    StageImage->Sprite = ResourceComponent::GetStageSprite(goals.CurrentStage, true);
    // -1 has to be excluded, as it is below 10 and would start the flashing.
    const bool isEnding = goals.RemainStageTime != -1 && goals.RemainStageTime < 10;
    auto* flashing = StageImage->Get<Flashing>();
    // The component's own enabled state tells whether it is flashing, so Resume and Pause are
    // called only on a change and not on each refresh.
    if (isEnding == flashing->IsEnabled()) return;
    if (isEnding)
        flashing->Resume();
    else
        flashing->Pause();
}

void Main::RefreshLevelName() {
    const LevelDataConfig& level = *Game::Goal->LevelDataConfig;
    LevelName->Content = level.Name;
    // Letters() counts the content set just above, so the plain name must be assigned first. A
    // name of four letters gets dashes around it, one of seven stays bare.
    if (LevelName->Letters() <= 6) LevelName->Content = Format("- {0} -", level.Name);
    size_t index = 0;
    // This order must match StageTimeTips, which needs at least three entries. A stage that the
    // level lacks hides the parent of its text.
    for (const auto* stage : {&level.GoldStage, &level.SliverStage, &level.CopperStage}) {
        Text& tip = *StageTimeTips[index++];
        tip.Owner().Parent()->SetActive(stage->has_value());
        if (*stage) tip.Content = (*stage)->GetStageTimeStr();
    }
}

void Main::DestroyAllMission() {
    GoalList->DestroyChildren();
    GoalIndicatorRoot->DestroyChildren();
    MissionGameObject->SetActive(false);
}

void Main::SwitchGameSpeed() {
    // Any speed other than 1 leads back to 1, without a look at the remaining time; OnFixedUpdate
    // relies on this when the time is up.
    if (TimeSystem::GameSpeed != 1) {
        TimeSystem::GameSpeed = 1;
    } else if (TimeSystem::TimeDoubleTimeRemaining > 0) {
        TimeSystem::GameSpeed = 2;
    } else {
        // The callback enters this method again: if time has been added by then, the speed becomes
        // 2, otherwise the offer opens once more.
        Dialog::OpenDialog<SpeedDoubleAdDialog>(
            {}, [](SpeedDoubleAdDialog& offer) { offer.OnCallBack = [] { Game::MainHUD->SwitchGameSpeed(); }; });
    }
}

void Main::OnFixedUpdate() {
    const bool isDouble = TimeSystem::GameSpeed == 2;
    GameSpeedText->Content = Format("{0} ×", TimeSystem::GameSpeed);
    DoubleTime->Owner().Parent()->SetActive(isDouble);
    // At normal speed, or before the level has started, the remaining time is kept for later.
    if (!isDouble || !CenterControlComponent::IsLevelStart) return;
    float& remaining = TimeSystem::TimeDoubleTimeRemaining;
    // Nothing is used up while the game's time stands still.
    if (TimeSystem::GameTimeScale() > 0) remaining -= Time::FixedStep;
    const int seconds = static_cast<int>(remaining);
    DoubleTime->Content = Format("{0:00}:{1:00}", seconds / 60, seconds % 60);
    // The speed is 2 here, so the call takes the first branch back to 1 and does not open the
    // offer.
    if (remaining <= 0) SwitchGameSpeed();
}

} // namespace Dusktide
