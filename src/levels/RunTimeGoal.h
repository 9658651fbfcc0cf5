#pragma once

#include "engine/scene/Object.h"
#include "tables/Value.h"
#include "tables/levels/Goal.h"

namespace Dusktide {

enum class GoalStatus { Waiting, Executing, Complete, Failed };
ENUM_NAMES(GoalStatus, Waiting, Executing, Complete, Failed)

struct EntityGoal {
    Engine::Entity Entity;
    bool IsDestroy; // dead or gone, and never asked about again
};

// A sub-goal of the level that is played. All running goals that speak of it share it.
struct GoalBindData {
    std::string GoalId; // whose it is
    int RunTimeSubId = 0;
    const Dusktide::SubGoal* SubGoal = nullptr;
    std::vector<EntityGoal> EntityGoals;
    int InitialKillCount = 0; // when it began
    Value RemainTime;         // seconds, of a Time sub-goal
    Dusktide::GoalStatus GoalStatus = Dusktide::GoalStatus::Waiting;
    Ref<Object> GoalHUD; // its row on the screen
    bool ShowCompleteLine = false;
    bool AddIndicator = false; // the screen points at its entities, also at those that come later

    void AddEntity(Entity entity) { EntityGoals.push_back({entity, CheckDestroy(entity)}); }
    void Begin(int runTimeGoalId);
    void Update(float deltaTime) { RemainTime.CurrentValue -= deltaTime; }
    bool CheckGoalStatus();
    float MeanHp() const; // of its entities, 0 to 1

    static bool CheckDestroy(Entity entity);

private:
    bool AreAllDestroyed();
    bool IsAnyoneInside() const;
    bool AreAreasReached() const;
};
using GoalBindDataPtr = std::shared_ptr<GoalBindData>;

// A goal that has been started. One that was started twice runs twice, over the same sub-goals.
struct RunTimeGoal {
    int RunTimeId = 0;
    bool IsFinish = false;
    bool IsDirty = true; // looked at in the next frame, others once a second
    const Dusktide::Goal* Goal = nullptr;
    GoalBindDataPtr TimeGoalData; // its first Time sub-goal
    Dusktide::GoalStatus GoalStatus = Dusktide::GoalStatus::Waiting;
    std::vector<GoalBindDataPtr> SubGoalBindDataList;
    std::vector<GoalBindDataPtr> SuccessCondition, FailedCondition;
};
using RunTimeGoalPtr = std::shared_ptr<RunTimeGoal>;

} // namespace Dusktide
