/*
 * Prepares a subgoal of a battle and tells whether its condition holds. Begin marks the living
 * targets with components and notes where the kill count stands; CheckGoalStatus then compares the
 * state of targets, attempt or player with the subgoal's parameter. The parameter is a variant,
 * and which type it must hold depends on the goal type.
 */
#include "levels/RunTimeGoal.h"

#include "battle/ai/ProtectEvaluate.h"
#include "battle/combat/Dead.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/map/RectArea.h"
#include "battle/world/LevelAttempt.h"
#include "levels/GoalComponent.h"
#include "levels/GoalEntities.h"
#include "levels/LevelSystem.h"
#include "levels/scene/GoalArea.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"

#include <algorithm>
#include <stdexcept>

namespace Dusktide {

// Existence is asked first, so the components of an entity that is gone are never looked up. One
// merely tagged for removal counts as destroyed already.
bool GoalBindData::CheckDestroy(Entity entity) {
    return !Exists(entity) || Has<Dead>(entity) || Has<DestroyTag>(entity);
}

void GoalBindData::Begin(int runTimeGoalId) {
    GoalStatus = Dusktide::GoalStatus::Executing;
    RemainTime.Reset(); // it may have run before
    ShowCompleteLine = false;
    // Kills count from here: if 12 have fallen at the start and 5 are asked for, the goal is met
    // at 17.
    InitialKillCount = LevelAttempt::Current().LevelAnalyzeData.KillCount;
    World& world = World::Current();
    for (EntityGoal& target : EntityGoals) {
        target.IsDestroy = CheckDestroy(target.Entity);
        // Targets already lost get no components.
        if (target.IsDestroy) continue;
        world.Add(target.Entity, GoalTarget{runTimeGoalId, RunTimeSubId});
        if (SubGoal->GoalType == GoalType::KillTarget) world.Add(target.Entity, KillGoalData{});
        const auto* guard = std::get_if<ProtectGoalPara>(&SubGoal->Para);
        if (SubGoal->GoalType != GoalType::Protect || !guard) continue;
        constexpr int protectors = 10;
        world.Add(target.Entity, ProtectGoalData{guard->Weight, guard->Distance, protectors});
        world.Add(target.Entity, Buffer<ResultEntityBuffer>());
    }
}

bool GoalBindData::CheckGoalStatus() {
    // get_if gives null when the parameter holds another type. The checks below turn that into a
    // condition not met.
    const auto* condition = std::get_if<Condition>(&SubGoal->Para);
    const auto* counter = std::get_if<KeyCondition>(&SubGoal->Para);
    switch (SubGoal->GoalType) {
    case GoalType::KillAll:
        return LevelAttempt::Current().EnemyCount <= 0;
    case GoalType::KillTarget:
    case GoalType::Collect:
    case GoalType::Protect:
        return AreAllDestroyed();
    case GoalType::Time:
        // The comparison is strict: at exactly 0 the time isn't over yet.
        return RemainTime.CurrentValue < 0;
    case GoalType::UnitInBuilding:
        // The parameter says which answer is wanted: true waits for somebody inside, false for all
        // the buildings to be empty.
        return std::holds_alternative<bool>(SubGoal->Para) && IsAnyoneInside() == std::get<bool>(SubGoal->Para);
    case GoalType::KillQuantityTarget: {
        const int* kills = std::get_if<int>(&SubGoal->Para);
        return kills && LevelAttempt::Current().LevelAnalyzeData.KillCount - InitialKillCount >= *kills;
    }
    case GoalType::AreaGoal:
        return AreAreasReached();
    case GoalType::Hp:
        return condition && condition->IsTrue(MeanHp());
    case GoalType::Complete:
        return true;
    case GoalType::GoalValue:
        return counter && counter->Condition.IsTrue(Game::Goal->GetGoalValue(counter->Key));
    case GoalType::LightHousePower:
        return condition && condition->IsTrue(UserData::Instance().UserWorld.LighthouseOrganization.Power.CurrentValue);
    case GoalType::Comment:
        return false;
    }
    throw std::out_of_range("GoalType");
}

bool GoalBindData::AreAllDestroyed() {
    // A target once found destroyed stays so and isn't checked again. With no targets the answer
    // is true.
    for (EntityGoal& target : EntityGoals) target.IsDestroy = target.IsDestroy || CheckDestroy(target.Entity);
    return std::ranges::all_of(EntityGoals, &EntityGoal::IsDestroy);
}

bool GoalBindData::IsAnyoneInside() const {
    return std::ranges::any_of(EntityGoals, [](const EntityGoal& building) {
        return QuadrantSystem::EnemyInBuilding.Contains(building.Entity);
    });
}

// What has been destroyed is no longer reached by anybody.
bool GoalBindData::AreAreasReached() const {
    return std::ranges::all_of(EntityGoals, [](const EntityGoal& target) {
        const GoalArea* area = TryGet<GoalArea>(target.Entity);
        return area && area->IsReached();
    });
}

// Averages the share of health over the targets that still have HPData: 50 of 100, 150 of 100 and
// one without any give (0.5 + 1) / 2 = 0.75.
float GoalBindData::MeanHp() const {
    float sum = 0;
    int living = 0;
    for (const EntityGoal& target : EntityGoals) {
        const HPData* hp = TryGet<HPData>(target.Entity);
        if (!hp) continue;
        const float part = hp->Hp.CurrentValue / hp->Hp.OriginalValue;
        // A comparison with NaN is false, so 0 / 0 takes the last branch and counts as full
        // health.
        sum += part <= 1 ? std::max(part, 0.0f) : 1; // also 1 when it is no number
        ++living;
    }
    // With nobody left the mean is 0, which also avoids a division by zero.
    return living ? sum / static_cast<float>(living) : 0;
}

} // namespace Dusktide
