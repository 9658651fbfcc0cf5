#pragma once

#include "battle/units/UnitData.h"

namespace Dusktide {

// Somebody near a point: what most battle loops need to know of others.
struct QuadrantData {
    Engine::Entity Entity;
    Float3 Pos; // of a door: where its attackers stand
    Dusktide::UnitType UnitType;
    int TeamId;
    bool UpdatePos; // it may move, so whoever chases it looks again
    float AtkWeight;
    Dusktide::BoundsData BoundsData;
    Quaternion Rotation;

    // To the circle's edge, or to the box's nearest corner or its position.
    float Distance(Float2 from) const;
};

// How attractive an entity is as a target.
struct AttackWeight {
    static constexpr float Door = 1, Unit = 2, Goal = 3;
    float Weight;
};

// Bound to a goal of the level.
struct Target {};
struct GoalTarget {
    int GoalId, SubGoalId;
};
REFLECT(GoalTarget, GoalId, SubGoalId)

} // namespace Dusktide
