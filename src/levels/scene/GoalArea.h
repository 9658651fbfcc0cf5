#pragma once

#include "battle/units/UnitData.h"
#include "engine/ecs/System.h"
#include "tables/levels/Goal.h"

namespace Dusktide {

// A place that matters to a goal. One of the rules below says what is counted in it.
struct GoalArea {
    int CurrentCount;
    Dusktide::Expression Expression;
    int RequireCount;
    Float2 Size; // the entity is in its middle

    bool IsReached() const {
        return Condition{Expression, static_cast<float>(RequireCount)}.IsTrue(static_cast<float>(CurrentCount));
    }
};

// Those who come in are counted and have got away.
struct EscapeGoalArea {
    Dusktide::UnitType UnitType;
    int TeamId;
};
// One particular entity has to come here, be it a unit or a cart.
struct TargetEscapeGoalArea {
    Entity Target;
    bool NeedDestroy; // it is gone then; else it counts in every frame that it stays
};
// Those who are inside now.
struct HasUnitGoalArea {
    Dusktide::UnitType UnitType;
    int TeamId;
};

} // namespace Dusktide
