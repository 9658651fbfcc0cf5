#pragma once

#include "battle/ai/Action.h"

namespace Dusktide {

// What a unit does at a point of its script.
enum class BehaviorType { Idle, Chat, ForceTranslation, Exit };
ENUM_NAMES(BehaviorType, Idle, Chat, ForceTranslation, Exit)

// The script of a unit that the level has given one, and where it is in it.
struct BehaviorEvaluate {
    float Score;
    Entity BehaviorElementEntity; // the current node, or none
    Float2 BehaviorPos;
    BehaviorType CurrentBehaviorType;
    bool IsPatrol; // back and forth
    bool IsReverse;
    float Crowd = 0; // how far a crowd spreads around its points: not all can stand on one
    static constexpr ActionType Type = ActionType::Behavior;
};

struct BehaviorAction {
    float ElapsedTime; // at the current node
    float BarredFor;   // by those who stand at the node already
    bool HasDoPathFinding;
    bool HasActed; // at a node that leads nowhere: once per arrival
};

} // namespace Dusktide
