/*
 * Turns the events of the goal component into rows, signs over targets, arrows and plates for
 * bosses. AddMission makes the rows of a goal and passes its targets to AddIndicatorLogic;
 * RefreshMission then updates and orders the rows and sets the height of the list. RefreshStage
 * follows the time of the level with medals, countdown and alert, while OnFixedUpdate uses up the
 * double speed and ends it through SwitchGameSpeed. RefreshStage and RefreshLevelName need a
 * current level, as they read it without a test.
 */
#include "battle/ai/AlertSystem.h"
#include "battle/bosses/Boss.h"
#include "battle/combat/NeedHpBar.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/units/StaticUnit.h"
#include "battle/units/UnitData.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/scene/Tween.h"
#include "framework/localization/LocalizationComponent.h"
#include "levels/GoalComponent.h"
#include "levels/LevelBooks.h"
#include "levels/LevelSystem.h"
#include "levels/dialogs/SpeedDoubleAdDialog.h"
#include "levels/hud/GoalHUDItem.h"
#include "levels/hud/GoalIndicator.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/sprites/SpriteData.h"
#include "ui/ResourceComponent.h"
#include "ui/hud/HpBar.h"
#include "ui/widgets/Flashing.h"

#include <algorithm>

// The battle's part of the main screen: goals, stages, figures and the speed of the game.

namespace Dusktide {

namespace {

// Goals that are somewhere on the map.
bool HasPlace(const RunTimeGoal& goal, const GoalBindData& subGoal) {
    // The types listed here get no arrow wherever their entities are. The others get one only in a
    // main goal that doesn't hide its indicators.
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

void AddHeadIndicator(Entity target, float size) {
    const SpriteUv* sprite = TryGet<SpriteUv>(target);
    // A target without a sprite has no known height, and one that is neither a unit nor a static
    // unit gets no sign either.
    if (!sprite) return;
    const bool isUnit = World::Current().Has<UnitData>(target);
    if (!isUnit && !World::Current().Has<StaticUnit>(target)) return;
    // Much of a unit's picture is empty space for its movements.
    const BoneData* bones = TryGet<BoneData>(target);
    const float top = bones ? bones->HeadPos.Y : sprite->QuadScale.Y;
    const TeamId* team = TryGet<TeamId>(target);
    // A static unit of the player's own team gets a health bar instead of a target sign, and the
    // function ends there.
    if (!isUnit && team && team->Value == Constant::PlayerZombieTeamId) { // to be kept, not broken
        constexpr float wide = 2;
        return World::Current().Add(target, NeedHpBar{{0, top, 0}, wide});
    }
    using enum EcsParticleSystem::SpriteSheetParticleValue;
    SpriteSheetParticleSystem::CreateParticle(World::Current(), {.Id = isUnit ? KillTarget : DestructibleTarget,
                                                                 .Position = {0, top, -2},
                                                                 .Scale = {size, size, 1},
                                                                 .Parent = target,
                                                                 .Owner = target}); // a body lies there for long
}

// What begins in the middle of the battle is the news, and stands first, unless it only says who comes when.
bool IsNews(const Goal& goal) {
    return LevelAttempt::Current().LevelAnalyzeData.LevelTime > 1 && goal.LevelGoalType == LevelGoalType::Main &&
           std::ranges::any_of(goal.SubGoals, [](const SubGoal& part) { return part.GoalType != GoalType::Time; });
}

bool HasRowOfItsOwn(const GoalBindDataPtr& subGoal) {
    return !subGoal->SubGoal->Name.empty() && subGoal->SubGoal->GoalType != GoalType::Time;
}

} // namespace

void Main::ListenToGoals() {
    GoalComponent& goals = *Game::Goal;
    goals.OnRefreshLevelName.Add(this, [this] {
        RefreshLevelName();
        RefreshStatistics(); // those of the last level are over
    });
    if (LevelAttempt::Current().Level) RefreshLevelName(); // the first level may have begun together with this screen
    goals.OnAddMission.Add(this, [this](const RunTimeGoalPtr& goal) { AddMission(goal); });
    goals.OnAddIndicator.Add(this, [this](const RunTimeGoalPtr& goal, const GoalBindDataPtr& subGoal, Entity target) {
        AddIndicatorLogic(goal, subGoal, target);
    });
    goals.OnBoss.Add(this, [this](Entity boss, const UnitDataConfig& unit) {
        Object& plate = HeroHpHUDItem->Clone(*HeroHpHUDRoot);
        plate.SetActive(true);
        plate.Get<EntityHpBar>()->Init(boss, &unit);
    });
    goals.OnRefreshMission.Add(this, [this] { RefreshMission(); });
    goals.OnDestroyAllMission.Add(this, [this] {
        DestroyAllMission();
        for (const Ref<UnitSlot>& slot : Slots) slot->SetSealState(false); // no seal outlasts its battle
    });
    LevelBooks::OnCountsChanged.Add(this, [this] { RefreshStatistics(); });
}

void Main::RefreshStatistics() {
    const LevelAttempt& attempt = LevelAttempt::Current();
    // In the order of StatisticsInfo, which may hold no more than these three texts.
    const int counts[] = {attempt.ZombieCount, attempt.HumanCount, attempt.LevelAnalyzeData.KillCount};
    for (size_t i = 0; i < StatisticsInfo.size(); ++i) StatisticsInfo[i]->Content = std::to_string(counts[i]);
}

void Main::AddMission(const RunTimeGoalPtr& goal) {
    if (goal->Goal->NeedHide) return;
    // The time of a goal stands in the rows of its other sub-goals, if they have any.
    const bool isTimeSeen = std::ranges::any_of(goal->SubGoalBindDataList, HasRowOfItsOwn);
    int place = 0;
    for (const GoalBindDataPtr& subGoal : goal->SubGoalBindDataList) {
        const GoalType type = subGoal->SubGoal->GoalType;
        // Set for sub-goals without a row as well, because it comes before both of the skips
        // below.
        subGoal->AddIndicator = true;
        // A time sub-goal keeps its own row only if no other part of the goal has one that can
        // show the time.
        const bool isOnlyCondition = subGoal->SubGoal->Name.empty() || (type == GoalType::Time && isTimeSeen);
        // Targets to kill are still marked on the map, even if their sub-goal has no name and so
        // no row.
        if (isOnlyCondition && type != GoalType::KillTarget) continue;
        for (const EntityGoal& target : subGoal->EntityGoals) AddIndicatorLogic(goal, subGoal, target.Entity);
        if (isOnlyCondition) continue;
        Object& row = GoalHUDItemPrefab->Clone(*GoalList);
        row.SetActive(true);
        row.Get<GoalHUDItem>()->Init(goal, subGoal);
        // Counting up keeps the parts of a goal in order: the first goes to 0, the second to 1.
        // With a fixed 0 they would end up reversed.
        if (IsNews(*goal->Goal)) row.SetSiblingIndex(place++);
        subGoal->GoalHUD = &row;
    }
    // The new rows change the height of the list and whether the panel and the More button are
    // seen.
    RefreshMission();
}

void Main::AddIndicatorLogic(const RunTimeGoalPtr& goal, const GoalBindDataPtr& subGoal, Entity target) {
    // Whoever is to be found among his doubles is not pointed out.
    constexpr size_t crowd = 6; // among more than these, full signs would hide those who stand behind
    // HideIndicator takes the sign from units only; other targets keep theirs. Six targets get
    // signs of full size, seven get signs of 0.45.
    if (!goal->Goal->HideIndicator || !World::Current().Has<UnitData>(target))
        AddHeadIndicator(target, subGoal->EntityGoals.size() > crowd ? 0.45f : 1);
    if (!HasPlace(*goal, *subGoal)) return;
    Object& indicator = GoalIndicatorItem->Clone(*GoalIndicatorRoot);
    indicator.SetActive(true);
    indicator.Get<GoalIndicator>()->Init(goal, subGoal, target);
}

void Main::RefreshMission() {
    const auto rows = GoalList->GetAllInChildren<GoalHUDItem>();
    // All rows are updated before they are ordered, since the update starts the line that
    // IsBeingStruck asks about.
    for (GoalHUDItem* row : rows) row->UpdateData();
    for (GoalHUDItem* row : rows) // what has just been done stands first for a moment, and then what is left to do
        if (row->IsOver()) row->Owner().SetSiblingIndex(row->IsBeingStruck() ? 0 : static_cast<int>(rows.size()) - 1);
    // Without rows the whole panel goes, and with a single one there is nothing more to open.
    MissionGameObject->SetActive(!rows.empty());
    More->Owner().SetActive(rows.size() > 1);
    RefreshMissionScrollRect();
}

void Main::RefreshMissionScrollRect() {
    constexpr float frame = 8, row = 52, highest = 1000;
    const float all = GoalList->Rectangle->Size().Y;
    // Closed it is 8 + 52 = 60 high, enough for one row. Open, a list of 156 gives 164, and a long
    // one stops at 1008.
    const float height = frame + (m_IsMissionOpen ? std::min(all, highest) : row);
    const auto hidden = GoalList->Children().size() - 1;
    MoreCount->Content = m_IsMissionOpen ? "" : Format("+{0}", hidden);
    MoreArrow->LocalScale = {1, m_IsMissionOpen ? -1.0f : 1.0f, 1}; // points up
    // Scrolls back to the top, so that the one row in sight is the first.
    if (!m_IsMissionOpen) GoalList->Rectangle->AnchoredPosition.Y = 0;
    // Without this, a second call within 0.2 seconds would leave two tweens pulling at the same
    // height.
    KillTweens(GoalScrollView.Get());
    TweenField(*GoalScrollView, &RectTransform::SizeDelta, {GoalScrollView->SizeDelta.X, height}, 0.2f);
}

void Main::RefreshStage() {
    const GoalComponent& goals = *Game::Goal;
    AlertIndicator->Refresh(AlertSystem::AlertStatus.Value);
    Countdown->Refresh(goals);
    // Bosses stand below all goals that are shown, and the countdown below both.
    constexpr float belowStages = -76, belowOneGoal = -200, oneGoal = 60;
    // The constant oneGoal has to equal the closed height in RefreshMissionScrollRect, 8 + 52, or
    // the bosses would be moved with just one goal in sight.
    RectTransform& bosses = *HeroHpHUDRoot->Rectangle;
    // An open list of 164 pushes the bosses down by 104, from -200 to -304. Without bosses this is
    // 0, and the countdown stays at -76 whatever the list does.
    const float otherGoals = bosses.Size().Y > 0 ? std::max(GoalScrollView->Size().Y - oneGoal, 0.0f) : 0;
    bosses.AnchoredPosition.Y = belowOneGoal - otherGoals;
    Countdown->Owner().Rectangle->AnchoredPosition.Y = belowStages - otherGoals - bosses.Size().Y;
    const auto [minutes, seconds] = LevelAttempt::Current().LevelAnalyzeData.GetLevelTime();
    StageTime->Content = Format("{0}:{1:00}", minutes, seconds);
    // Comes before the return below, because it also hides the medal when no stage is left.
    PlaceStages();
    if (goals.CurrentStage == -1) return;
    // A remaining time of -1 stands for none, and must not pass for less than 10.
    const bool isEnding = goals.RemainStageTime != -1 && goals.RemainStageTime < 10;
    auto* flashing = StageImage->Get<Flashing>();
    // Acts only on a change, so the flashing isn't resumed or paused anew on each frame.
    if (isEnding == flashing->IsEnabled()) return;
    if (isEnding)
        flashing->Resume();
    else
        flashing->Pause();
}

// Medals stand at even distances, however close their times are. Those that are lost turn grey.
void Main::PlaceStages() {
    const GoalComponent& goals = *Game::Goal;
    const LevelDataConfig& level = *LevelAttempt::Current().Level;
    const auto stages = level.Stages();
    constexpr Color colors[] = {{1, 0.81f, 0.3f, 1}, {0.78f, 0.82f, 0.87f, 1}, {0.82f, 0.54f, 0.35f, 1}};
    // Kept as a float for the divisions below. If it is 0 the loop skips every stage, so nothing
    // is divided by it.
    const auto count = static_cast<float>(std::ranges::count_if(stages, [](const auto* s) { return s->has_value(); }));
    StageBar->SetActive(count > 0);
    StageImage->Owner().SetActive(goals.CurrentStage != -1);
    StageLimit->Content = "";

    const float width = StageBar->Rectangle->Size().X, time = LevelAttempt::Current().LevelAnalyzeData.LevelTime;
    float begin = 0, place = 0, filled = 0;
    for (int stage = 0; stage < 3; ++stage) {
        Object& marker = StageMarkers[static_cast<size_t>(stage)]->Owner();
        const bool isThere = stages[stage]->has_value(), isCurrent = stage == goals.CurrentStage;
        // The marker of the current stage is hidden because StageImage takes its place.
        marker.SetActive(isThere && !isCurrent);
        // A missing medal moves neither begin nor place, so the others share the whole bar.
        if (!isThere) continue;
        const float end = (*stages[stage])->Time;
        // Each medal owns an equal part of the bar, filled by the time since the one before. With
        // limits of 60, 120 and 300, at 90 the first part is full and the second half full: 1/3 +
        // 1/6 = 0.5. The limits have to rise from stage to stage, or the divisor would not be
        // positive.
        filled += std::clamp((time - begin) / (end - begin), 0.0f, 1.0f) / count;
        begin = end;
        marker.Get<Image>()->Sprite = ResourceComponent::GetStageSprite(stage, time < end);
        // The marker stands at the end of its part: the second of three on a bar of 600 is at 400.
        marker.Rectangle->AnchoredPosition = {++place / count * width, 0};
        if (!isCurrent) continue;
        StageImage->Sprite = ResourceComponent::GetStageSprite(stage, true);
        // Has to follow the placing of the marker, whose position is copied even though it is
        // hidden.
        StageImage->Owner().Rectangle->AnchoredPosition = marker.Rectangle->AnchoredPosition;
        StageFill->Color = StageTime->Color = colors[stage];
        StageLimit->Content = "/" + (*stages[stage])->GetStageTimeStr();
    }
    StageFill->FillAmount = filled;
}

void Main::RefreshLevelName() {
    const LevelDataConfig& level = *LevelAttempt::Current().Level;
    LevelName->Content = level.Name;
    // Letters are counted on the text just set. Names of up to six get a dash on both sides.
    if (LevelName->Letters() <= 6) LevelName->Content = Format("- {0} -", level.Name);
    size_t index = 0;
    for (const auto* stage : level.Stages()) {
        // There has to be a tip for each entry of Stages, also for those without a value, whose
        // tip is hidden.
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

// Leaves a higher speed first, whatever time remains. From normal speed it goes to double if time
// is left, and otherwise offers the dialog, unless the battle is decided.
void Main::SwitchGameSpeed() {
    if (TimeSystem::GameSpeed != 1) {
        TimeSystem::GameSpeed = 1;
    } else if (UserData::Instance().DoubleSpeedRemaining > 0) {
        TimeSystem::GameSpeed = 2;
    } else if (!LevelAttempt::Current().IsDecided) {
        Dialog::OpenDialog<SpeedDoubleAdDialog>();
    }
}

void Main::OnFixedUpdate() {
    const bool isDouble = TimeSystem::GameSpeed == 2;
    GameSpeedText->Content = Format("{0} ×", TimeSystem::GameSpeed);
    DoubleTime->Owner().Parent()->SetActive(isDouble);
    // Nothing is used up before the level has started, even if double speed is already on.
    if (!isDouble || !LevelAttempt::Current().IsLevelStart) return;
    float& remaining = UserData::Instance().DoubleSpeedRemaining;
    // A held battle costs no double speed.
    if (TimeSystem::GameTimeScale() > 0) remaining -= Time::FixedStep * TimeSystem::TimeScale;
    const int seconds = static_cast<int>(remaining);
    // Whole seconds, cut off: 125.8 is shown as 02:05.
    DoubleTime->Content = Format("{0:00}:{1:00}", seconds / 60, seconds % 60);
    // The speed is 2 here, so the call takes its first branch and goes back to 1 without opening
    // the dialog.
    if (remaining <= 0) SwitchGameSpeed();
}

} // namespace Dusktide
