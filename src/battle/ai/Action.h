#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/ComponentType.h"
#include "engine/ecs/Entity.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

using namespace Engine;

enum class ActionType { None, Idle, Attack, Escape, Alert, Behavior, Obey, Protect, CustomLogic };
ENUM_NAMES(ActionType, None, Idle, Attack, Escape, Alert, Behavior, Obey, Protect, CustomLogic)

// One evaluation per action that a unit may take. The planner carries out the one with the highest score.
struct IdleEvaluate {
    float Score;
    bool IsJustStand;
    static constexpr ActionType Type = ActionType::Idle;
};
struct AlertEvaluate {
    float Score;
    static constexpr ActionType Type = ActionType::Alert;
};
struct AttackAction;
struct AttackEvaluate {
    float Score;
    int MissCount; // zombie: updates in a row without a target; widens its search
    int Tick;      // human: frames since its last search
    Entity Target;
    Int2 Pos; // the cell of the target
    bool UpdatePos;
    int ChangeTargetCount;
    static constexpr ActionType Type = ActionType::Attack;

    AttackAction GetAction() const;
};
REFLECT(AttackEvaluate, Score, MissCount, Tick, UpdatePos, ChangeTargetCount)
struct EscapeEvaluate {
    float Score, Fear;
    static constexpr ActionType Type = ActionType::Escape;
};
struct ObeyEvaluate {
    float Score;
    static constexpr ActionType Type = ActionType::Obey;
};
struct CustomLogicEvaluate {
    float Score;
    static constexpr ActionType Type = ActionType::CustomLogic;
};

// The action a unit carries out; it has at most one of them.
enum class IdleBehaviorType { Stand, Walk, Talk };
struct IdleAction {
    IdleBehaviorType BehaviorType;
    float BehaviorTime;
    bool IsJustStand, IsExecute;
};
enum class AttackStatus { None, MoveToTarget, AttackTarget };
struct AttackAction {
    Entity Target;
    Int2 Pos; // where the current path leads
    float FocusTime;
    Float3 RelativePosition; // of the target
    bool UpdatePos, ForceUpdatePathFinding;
    Dusktide::AttackStatus AttackStatus;
    float AttackAnimTime; // left of the current blow
    bool IsRange;
    bool IsAttack;    // only in the frame in which a blow is struck
    bool IsClosingIn; // near the target, with no wall between them

    void SwitchTarget(Entity target) {
        Target = target;
        FocusTime = 0;
    }
};
inline AttackAction AttackEvaluate::GetAction() const {
    AttackAction action{};
    action.Target = Target;
    action.Pos = Pos;
    action.UpdatePos = UpdatePos;
    return action;
}
struct EscapeAction {
    Float3 EscapePos;
    bool HasAim;
};
struct AlertAction {};
struct ObeyAction {
    bool IsExecuting;
};
struct CustomLogicAction {};

struct ObeyActionState {}; // follows ObeyAction by one frame, so that its start and end can be told

// A point that the unit was ordered to.
struct ActionTrend {
    Float3 Value;
    float Time; // seconds until it gives up; -1: never
};

} // namespace Dusktide

namespace AI {

struct ActionHub {
    float ActionFrameCount; // planner updates since the last switch
    Dusktide::ActionType CurrentActionType;
    Engine::ComponentId CurrentActionComponentType; // 0: none
    float MaxScore;
    Dusktide::ActionType ActionType; // of that score
};

} // namespace AI
