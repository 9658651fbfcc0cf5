/*
 * Runs the goals of a level from their start to their results, and keeps the clock of its stages.
 * SetLevelDataConfig has to fill the table of sub-goals first, since AddGoal and AddToGoal look
 * them up there. OnUpdate then checks the goals that are due, dirty or at a counter's mark. A
 * decided goal has its results invoked, which may start further goals or end the battle, and moves
 * to the finished list a moment later. Level time and custom values live in the LevelAttempt, the
 * rest in GoalProgress.
 */
#include "levels/GoalComponent.h"

#include "battle/bosses/Boss.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "battle/world/UserDataModifySystem.h"
#include "framework/ads/AdsComponent.h"
#include "framework/debug/Log.h"
#include "framework/utility/Coroutine.h"
#include "framework/utility/Extension.h"
#include "levels/BattleFlow.h"
#include "levels/LevelStory.h"
#include "levels/hud/CurrencyDrop.h"
#include "levels/hud/EnergyFlight.h"
#include "levels/scene/DeployAreaSlice.h"
#include "levels/scene/Props.h"
#include "levels/scene/SceneObjectPath.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/units/UnitDatabase.h"

#include <algorithm>

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;

namespace {

constexpr const char* GoalFailedKey = "[GoalComponent.e63f16d02c43297fb37b5f7706f26d8d]";
constexpr const char* NightIsOverKey = "[GoalComponent.56ec2c99c01a0116efa7d3abf6ac80b1]";

// In place of one that the level doesn't have: it must not make anything easier.
GoalBindDataPtr NeverReached() {
    // Static, because GoalBindData keeps only a pointer to its sub-goal.
    static const SubGoal nothing{"", "", GoalType::Comment, {}};
    const auto data = std::make_shared<GoalBindData>();
    data->SubGoal = &nothing;
    // IsEverythingReached passes over whatever is not Executing, so another status would count as
    // met.
    data->GoalStatus = GoalStatus::Executing;
    return data;
}

bool IsEverythingReached(const std::vector<GoalBindDataPtr>& conditions) {
    // An empty list is never reached: a goal without success conditions can't succeed by itself.
    // The loop goes on after an unmet condition, so that later ones are still marked. What is once
    // Complete isn't asked again, so conditions may be met at different times.
    bool all = !conditions.empty();
    for (const GoalBindDataPtr& condition : conditions) {
        if (condition->GoalStatus != GoalStatus::Executing) continue;
        if (condition->CheckGoalStatus())
            condition->GoalStatus = GoalStatus::Complete;
        else
            all = false;
    }
    return all;
}

// Without a copper stage, a level with a silver one goes on for ever.
bool EndsNight(const LevelDataConfig& level, int stage) {
    // Gold ends the night only when it stands alone. With gold and copper, the end of gold passes
    // and the end of copper decides.
    return stage == 2 || (stage == 0 && !level.SliverStage && !level.CopperStage);
}

// Nobody reports when a counter changes. Some stand at their mark for a moment only, and what is held out or full wins,
// whatever is lost a moment later.
bool HasReachedCounter(const RunTimeGoal& goal) {
    // This only asks and writes no status; CheckGoal does the marking once the goal is let
    // through.
    const auto isAnyFull = [](const auto& conditions, std::initializer_list<GoalType> counters) {
        return std::ranges::any_of(conditions, [&](const GoalBindDataPtr& condition) {
            return std::ranges::count(counters, condition->SubGoal->GoalType) &&
                   condition->GoalStatus == GoalStatus::Executing && condition->CheckGoalStatus();
        });
    };
    using enum GoalType;
    return isAnyFull(goal.SuccessCondition, {GoalValue, Time, KillQuantityTarget}) ||
           isAnyFull(goal.FailedCondition, {GoalValue});
}

bool HasAnythingFailed(const std::vector<GoalBindDataPtr>& conditions) {
    bool any = false;
    // No early exit here either: each condition that holds now is marked Failed in the same check.
    for (const GoalBindDataPtr& condition : conditions) {
        if (condition->GoalStatus != GoalStatus::Executing || !condition->CheckGoalStatus()) continue;
        condition->GoalStatus = GoalStatus::Failed;
        any = true;
    }
    return any;
}

} // namespace

void GoalComponent::Launcher() {
    KorvaneFrameworkComponent::Launcher();
    UserDataModifySystem::OnCurrencyDrop.Add(this, &CurrencyDrop::Drop);
    UserDataModifySystem::OnEnergyPaid.Add(this, &ShowEnergyFlight);
    UserDataModifySystem::OnItemDrop.Add(this, &Props::DropItem);
    JoinsGoal.Add(this, [this](const std::string& subGoalId, Entity entity) { AddToGoal(subGoalId, entity); });
}

void GoalComponent::SetLevelDataConfig(const LevelDataConfig& level) {
    for (size_t goal = 0; goal < level.Goals.size(); ++goal)
        for (size_t sub = 0; sub < level.Goals[goal].SubGoals.size(); ++sub) {
            const SubGoal& subGoal = level.Goals[goal].SubGoals[sub];
            const auto data = std::make_shared<GoalBindData>();
            data->GoalId = level.Goals[goal].Id;
            // The third sub-goal of the second goal gets 102. The numbers stay distinct as long as
            // no goal has more than 100 sub-goals.
            data->RunTimeSubId = static_cast<int>(goal * 100 + sub);
            // Points into the level's own data, which therefore has to outlive these entries.
            data->SubGoal = &subGoal;
            const int* seconds = std::get_if<int>(&subGoal.Para);
            if (subGoal.GoalType == GoalType::Time && seconds) data->RemainTime = Value(static_cast<float>(*seconds));
            GoalBindEntity[subGoal.Id] = data;
        }
    OnRefreshLevelName.Raise();
}

const Goal* GoalComponent::FindGoal(std::string_view id) const {
    const LevelDataConfig* level = LevelAttempt::Current().Level;
    if (!level) return nullptr;
    const auto found = std::ranges::find(level->Goals, id, &Goal::Id);
    return found == level->Goals.end() ? nullptr : &*found;
}

void GoalComponent::AddGoal(const Goal& goal) {
    // The entries are shared, not copied. A Time sub-goal that is also a success condition is the
    // same object in both lists, so the countdown in OnUpdate is what the condition sees.
    const auto find = [&](const std::string& id) {
        const auto found = GoalBindEntity.find(id);
        if (found != GoalBindEntity.end()) return found->second;
        Log::Error("The goal {0} speaks of the sub-goal {1}, which its level doesn't have.", goal.Name, id);
        return NeverReached();
    };
    const auto running = std::make_shared<RunTimeGoal>();
    // A goal that is started twice has the same Id but two RunTimeIds, and SetDirty can tell the
    // runs apart.
    running->RunTimeId = GoalIndex++;
    running->Goal = &goal;
    for (const SubGoal& subGoal : goal.SubGoals) running->SubGoalBindDataList.push_back(find(subGoal.Id));
    for (const std::string& id : goal.SuccessCondition) running->SuccessCondition.push_back(find(id));
    for (const std::string& id : goal.FailedCondition) running->FailedCondition.push_back(find(id));
    const auto time = std::ranges::find(goal.SubGoals, GoalType::Time, &SubGoal::GoalType);
    if (time != goal.SubGoals.end()) running->TimeGoalData = find(time->Id);
    CurrentGoalDataList.push_back(running);
    OnAddMission.Raise(running);
}

void GoalComponent::AddToGoal(const std::string& subGoalId, Entity entity) {
    const auto found = GoalBindEntity.find(subGoalId);
    if (found == GoalBindEntity.end())
        return Log::Error("Something in the scene belongs to the sub-goal {0}, which the level doesn't have.",
                          subGoalId);
    // The entity is kept even if its goal hasn't started yet. Only the indicator needs a running
    // goal.
    found->second->AddEntity(entity);
    if (!found->second->AddIndicator) return;
    for (const RunTimeGoalPtr& goal : CurrentGoalDataList)
        if (goal->Goal->Id == found->second->GoalId) return OnAddIndicator.Raise(goal, found->second, entity);
}

void GoalComponent::SetDirty(int runTimeId) {
    // Only marks the goal; the check follows in OnUpdate, so several targets that fall together
    // cost one check. The id of a goal already put away matches nothing.
    for (const RunTimeGoalPtr& goal : CurrentGoalDataList)
        if (goal->RunTimeId == runTimeId) goal->IsDirty = true;
}

void GoalComponent::Meet(int unitId) {
    AddToPictorialBookParas({PictorialBookType::Unit, unitId});
    const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(unitId);
    const UpgradeConfig* step = unit ? unit->GetUpgradeConfig(0) : nullptr;
    if (!step) return;
    // Both weapons come from the first upgrade step. Repeated meetings add nothing, since
    // AddToPictorialBookParas drops what is already listed.
    for (const auto& equip : {step->EquipWeapon, step->SecondaryEquipWeapon})
        if (equip) AddToPictorialBookParas({PictorialBookType::Weapon, equip->DefaultWeaponId});
}

float GoalComponent::GetGoalValue(const std::string& key) const {
    return Extension::Get(LevelAttempt::Current().CustomGoalValues, key);
}

void GoalComponent::OnUpdate() {
    if (!LevelAttempt::Current().IsLevelStart) return;
    const float dt = TimeSystem::DeltaTime();
    // A goal that stops the clock holds back only the level's time. Timed sub-goals below still
    // count on with the same dt.
    if (!IsClockStopped()) LevelAttempt::Current().LevelAnalyzeData.LevelTime += dt;
    NextCheckGoalTime.CurrentValue -= dt;
    // What is done in the last second of a stage is done in time.
    const bool isStageEnding = CurrentStage != -1 && RemainStageTime >= 0 && RemainStageTime < 1;
    const bool isRace = LevelAttempt::Current().Level->LevelType == LevelType::Challenge; // each moment counts
    const bool isDue =
        (NextCheckGoalTime.CurrentValue <= 0 || isStageEnding || isRace) && !CurrentGoalDataList.empty();
    if (isDue) NextCheckGoalTime.Reset();

    bool hasChecked = false;
    // AddGoal appends to the member list during this loop, which could invalidate its iterators. A
    // goal started by a result isn't in the copy, so its first check comes in a later frame.
    const std::vector<RunTimeGoalPtr> running = CurrentGoalDataList; // results start further ones
    for (auto goal = running.rbegin(); goal != running.rend(); ++goal) {
        // A decided goal stays listed until PutAway's delay is over, and its results must not be
        // invoked again. The copy shares its goals with the list, so one stopped by a result
        // earlier in this loop is skipped too.
        if ((*goal)->IsFinish) continue;
        // Time is counted before the check, so a countdown that ends in this frame is seen in this
        // frame.
        for (const GoalBindDataPtr& subGoal : (*goal)->SubGoalBindDataList)
            if (subGoal->SubGoal->GoalType == GoalType::Time) subGoal->Update(dt);
        if (!isDue && !(*goal)->IsDirty && !HasReachedCounter(**goal)) continue;
        hasChecked = true;
        if (CheckGoal(**goal)) PutAway(*goal);
    }
    // A result above may have ended the battle, so IsLevelStart is asked again before time gets to
    // lose it.
    if (LevelAttempt::Current().IsLevelStart && !IsClockStopped()) UpdateStage();
    if (hasChecked) OnRefreshMission.Raise();
}

bool GoalComponent::CheckGoal(RunTimeGoal& goal) {
    // Sub-goals begin with the first check, not in AddGoal.
    if (goal.GoalStatus == GoalStatus::Waiting) {
        goal.GoalStatus = GoalStatus::Executing;
        for (const GoalBindDataPtr& subGoal : goal.SubGoalBindDataList) subGoal->Begin(goal.RunTimeId);
    }
    // Both lists are gone through before anything is decided, so the statuses in both are up to
    // date. When both apply at once, success wins.
    const bool success = IsEverythingReached(goal.SuccessCondition);
    const bool failure = HasAnythingFailed(goal.FailedCondition);
    goal.IsDirty = false;
    if (!success && !failure) return false;
    goal.GoalStatus = success ? GoalStatus::Complete : GoalStatus::Failed;
    // Set before the results are invoked: a StopGoal that names this goal's own Id then passes
    // over it.
    goal.IsFinish = true;
    for (const GoalResult& result : success ? goal.Goal->SuccessfulResult : goal.Goal->FailedResult)
        InvokeResult(goal, result);
    return true;
}

// Results that need a parameter do nothing when Para holds another type. LevelSuccess and
// LevelFail don't look at it.
void GoalComponent::InvokeResult(const RunTimeGoal& goal, const GoalResult& result) {
    const auto* text = std::get_if<std::string>(&result.Para);
    switch (result.ResultType) {
    case GoalResultType::LevelSuccess:
        return BattleFlow::BattleSuccess();
    case GoalResultType::LevelFail:
        return BattleFlow::BattleFailed(Format(Words(GoalFailedKey), goal.Goal->Name));
    case GoalResultType::NextGoal:
        if (const Goal* next = text ? FindGoal(*text) : nullptr) AddGoal(*next);
        return;
    case GoalResultType::Reward: // everything but energy waits for the victory
        if (const auto* reward = std::get_if<GoalReward>(&result.Para);
            reward && reward->Type == GoalRewardType::Currency)
            if (const auto* gain = std::get_if<CurrencyReward>(&reward->Para);
                gain && gain->Type == CurrencyType::Energy)
                UserData::Instance().AddCurrency(gain->Type, static_cast<double>(gain->Count));
        return;
    case GoalResultType::TriggerEvent:
        if (const auto* events = std::get_if<EventList>(&result.Para)) LevelStory::Tell(*events);
        return;
    case GoalResultType::HandleComponent:
        // The change reaches the entities of every sub-goal, not only of those named as
        // conditions.
        if (const auto* change = std::get_if<HandleComponent>(&result.Para))
            for (const GoalBindDataPtr& subGoal : goal.SubGoalBindDataList)
                for (const EntityGoal& target : subGoal->EntityGoals) change->Invoke(World::Current(), target.Entity);
        return;
    case GoalResultType::StopGoal:
        // Stops the first unfinished run with this Id. It counts as Complete, but none of its
        // results are invoked.
        for (const RunTimeGoalPtr& running : CurrentGoalDataList)
            if (text && running->Goal->Id == *text && !running->IsFinish) {
                running->GoalStatus = GoalStatus::Complete;
                running->IsFinish = true;
                PutAway(running);
                return;
            }
        return;
    case GoalResultType::ControlGoalValue:
        if (const auto* change = std::get_if<ControlGoalValue>(&result.Para)) {
            float& value = LevelAttempt::Current().CustomGoalValues[change->Key];
            value = change->Calculate(value);
        }
        return;
    case GoalResultType::UnlockArea:
        if (auto* area = text ? SceneObjectComponentPath<DeployAreaSlice>{*text}.GetSceneObjectComponent() : nullptr)
            area->Unlock();
        return;
    }
}

// The player sees for a moment that it is done.
void GoalComponent::PutAway(const RunTimeGoalPtr& goal) {
    std::vector<Ref<Object>> rows; // those of now: the goal may begin anew before they go
    for (const GoalBindDataPtr& subGoal : goal->SubGoalBindDataList) rows.push_back(subGoal->GoalHUD);
    const auto putAway = [this, goal, rows] {
        // By now the level may be over or its goals reset. If the goal is no longer listed,
        // nothing is moved and no row is destroyed.
        if (!LevelAttempt::Current().IsLevelStart || !std::erase(CurrentGoalDataList, goal)) return;
        FinishGoalDataList.push_back(goal);
        for (const Ref<Object>& row : rows)
            if (row) row->Destroy();
    };
    Utility::Coroutine::Run(Utility::Coroutine::DelaySecondMethod(1.5f, Bind(&LevelAttempt::Current(), putAway)));
}

// Stage times are marks on the level's clock, not lengths. With marks at 60 and 120, a time of 75
// gives stage 1 with 45 seconds left.
void GoalComponent::UpdateStage() {
    const LevelDataConfig& level = *LevelAttempt::Current().Level;
    const float time = LevelAttempt::Current().LevelAnalyzeData.LevelTime;
    CurrentStage = -1;
    int index = 0;
    for (const auto* stage : level.Stages()) {
        // Counted before absent stages are skipped, so copper remains 2 in a level without silver.
        const int current = index++;
        if (!*stage) continue;
        if (time < (*stage)->Time) {
            CurrentStage = current;
            RemainStageTime = (*stage)->Time - time;
            return;
        }
        // The mark of this stage has passed. Unless that ends the night, the next stage is tried,
        // and after the last one CurrentStage stays at -1.
        if (EndsNight(level, current)) return BattleFlow::BattleFailed(Words(NightIsOverKey));
    }
}

bool GoalComponent::IsClockStopped() const {
    // A finished goal may still be listed for a moment, but no longer holds the clock.
    return std::ranges::any_of(CurrentGoalDataList,
                               [](const RunTimeGoalPtr& goal) { return !goal->IsFinish && goal->Goal->StopsClock; });
}

std::optional<float> GoalComponent::LeftOfNight() const {
    const LevelDataConfig* level = LevelAttempt::Current().Level;
    // CurrentStage starts at 0, so it is the initial RemainStageTime of -1 that keeps this empty
    // until UpdateStage has first run.
    if (!level || CurrentStage == -1 || RemainStageTime < 0 || IsClockStopped()) return {};
    if (!EndsNight(*level, CurrentStage)) return {};
    return RemainStageTime;
}

void GoalComponent::RestartStage() {
    LevelAttempt& attempt = LevelAttempt::Current();
    if (!attempt.IsLevelStart) return;
    float& time = attempt.LevelAnalyzeData.LevelTime;
    // The clock goes back to the mark of the previous stage that exists. With marks at 60 and 120,
    // a time of 75 becomes 60, and 40 becomes 0. Past the last mark the time is left alone.
    float begin = 0;
    for (const auto* stage : attempt.Level->Stages()) {
        if (!*stage) continue;
        if ((*stage)->Time > time) {
            time = begin;
            return;
        }
        begin = (*stage)->Time;
    }
}

void GoalComponent::HandleExitVideoAd() {
    // The flag is cleared before Game::Ads is asked, so the request is used up even when there is
    // nothing to show it with.
    if (std::exchange(NeedShowExitVideo, false) && Game::Ads) Game::Ads->ShowRewardVideo(nullptr, {}, 0);
}

std::vector<RunTimeGoalPtr> GoalComponent::AllGoals() const {
    // Finished goals stand in the order in which they were put away, so joining the lists isn't
    // enough and the ids have to sort them.
    std::vector<RunTimeGoalPtr> all = FinishGoalDataList;
    all.insert(all.end(), CurrentGoalDataList.begin(), CurrentGoalDataList.end());
    std::ranges::sort(all, {}, &RunTimeGoal::RunTimeId); // as they started
    return all;
}

} // namespace Dusktide
