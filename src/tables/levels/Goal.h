#pragma once

#include "engine/core/Guid.h"
#include "engine/core/Math.h"
#include "tables/ComponentData.h"
#include "tables/Event.h"
#include "tables/levels/GoalReward.h"
#include "tables/levels/ProtectGoalPara.h"

// What a level asks of the player, as its table row says it. GoalComponent plays it.

namespace Dusktide {

enum class Expression { Greater, Equal, Less, NotEqual, GreaterOrEqual, LessOrEqual };
ENUM_NAMES(Expression, Greater, Equal, Less, NotEqual, GreaterOrEqual, LessOrEqual)

struct Condition {
    Dusktide::Expression Expression = Dusktide::Expression::Greater;
    float Value = 0;

    bool IsTrue(float x) const;
};
REFLECT(Condition, Expression, Value)

// A condition on one of the level's own counters.
struct KeyCondition {
    std::string Label;  // shown before the value
    std::string Symbol; // and behind it
    std::string Key;
    Dusktide::Condition Condition;
};
REFLECT(KeyCondition, Label, Symbol, Key, Condition)

enum class GoalType {
    KillAll,
    KillTarget,
    Time, // to survive, in seconds
    Collect,
    Protect,
    UnitInBuilding, // true: until somebody is inside, false: until nobody is
    KillQuantityTarget,
    AreaGoal,
    Hp,
    Complete,
    LightHousePower,
    GoalValue,
    Comment // only a text
};
ENUM_NAMES(GoalType, KillAll, KillTarget, Time, Collect, Protect, UnitInBuilding, KillQuantityTarget, AreaGoal, Hp,
           Complete, LightHousePower, GoalValue, Comment)

struct SubGoal {
    std::string Id = NewGuid();
    std::string Name; // its row on the screen
    Dusktide::GoalType GoalType = Dusktide::GoalType::KillAll;
    // int: seconds or a number of kills; bool: UnitInBuilding; Condition: Hp and LightHousePower.
    std::variant<int, bool, ProtectGoalPara, Condition, KeyCondition> Para;
};
REFLECT(SubGoal, Id, Name, GoalType, Para)

enum class Operator { Equality, Addition, Subtraction, Multiply, Division };
ENUM_NAMES(Operator, Equality, Addition, Subtraction, Multiply, Division)

// Changes one of the level's own counters.
struct ControlGoalValue {
    std::string Key;
    Dusktide::Operator Operator = Dusktide::Operator::Equality;
    float NewValue = 0;

    float Calculate(float value) const; // what the counter becomes
};
REFLECT(ControlGoalValue, Key, Operator, NewValue)

enum class HandleType { Add, Remove };
ENUM_NAMES(HandleType, Add, Remove)

struct HandleComponent {
    Dusktide::HandleType HandleType = Dusktide::HandleType::Add;
    std::shared_ptr<Dusktide::ComponentData> ComponentData;

    void Invoke(World& world, Entity entity) const;
};
REFLECT(HandleComponent, HandleType, ComponentData)

enum class GoalResultType {
    LevelSuccess,
    LevelFail,
    NextGoal,
    Reward,
    TriggerEvent,
    HandleComponent,
    StopGoal,
    ControlGoalValue,
    UnlockArea
};
ENUM_NAMES(GoalResultType, LevelSuccess, LevelFail, NextGoal, Reward, TriggerEvent, HandleComponent, StopGoal,
           ControlGoalValue, UnlockArea)

struct GoalResult {
    GoalResultType ResultType = GoalResultType::LevelSuccess;
    // The text is the id of a goal, or the path of an area in the level's scene.
    std::variant<std::string, GoalReward, EventList, HandleComponent, ControlGoalValue> Para;
};
REFLECT(GoalResult, ResultType, Para)

enum class LevelGoalType { Main, Branch };
ENUM_NAMES(LevelGoalType, Main, Branch)

struct Goal {
    std::string Id = NewGuid();
    std::string Name;
    Dusktide::LevelGoalType LevelGoalType = Dusktide::LevelGoalType::Main;
    bool NeedHide = false; // from the screen and the result
    bool HideIndicator = false;
    bool StopsClock = false; // while it runs: the battle is won already, and only has to end
    std::vector<SubGoal> SubGoals;
    std::vector<std::string> SuccessCondition, FailedCondition; // ids of sub-goals, of any goal of the level
    std::vector<GoalResult> SuccessfulResult, FailedResult;
};
REFLECT(Goal, Id, Name, LevelGoalType, NeedHide, HideIndicator, StopsClock, SubGoals, SuccessCondition, FailedCondition,
        SuccessfulResult, FailedResult)

// Gold, silver and copper: how fast a level is won.
struct MultiStageGoal {
    float Time = 0; // seconds
    std::vector<GoalReward> GoalRewards;

    std::string GetStageTimeStr() const; // "2:05"
};
REFLECT(MultiStageGoal, Time, GoalRewards)

} // namespace Dusktide
