#pragma once

#include "battle/ai/Action.h"

namespace Dusktide {

// On a target that its own side must guard; its protectors register in its ResultEntityBuffer each frame.
struct ProtectGoalData {
    float ProtectWeight;
    float ProtectDistance;
    int MaxProtectCount; // it wants no more than this
};
REFLECT(ProtectGoalData, ProtectWeight, ProtectDistance, MaxProtectCount)

enum class ProtectStatus { None, MoveToTarget, Protect };

struct ProtectAction {
    Entity Target;
    float ProtectDistance;
    Dusktide::ProtectStatus ProtectStatus;
    Float3 ProtectPos; // where it walks to
};

struct ProtectEvaluate {
    float Score;
    Entity Target;
    float ProtectWeight;
    float ProtectDistance;
    static constexpr ActionType Type = ActionType::Protect;

    ProtectAction GetAction() const { return {Target, ProtectDistance, ProtectStatus::None, {}}; }
};

} // namespace Dusktide
