#pragma once

#include "battle/map/QuadrantData.h"
#include "engine/ecs/Conversion.h"

namespace Dusktide {

using namespace Engine;

// On something in a level's scene: it is a target of this sub-goal.
class AddToGoal final : public Component {
public:
    std::string SubGoalId;
    void Invoke(Entity entity) const;
};
REFLECT_DERIVED(AddToGoal, Component, SubGoalId)

// The same by the numbers of a goal that runs already: its end is noticed at once.
class GoalTargetAuthoring final : public Component, public ConvertsToEntity {
public:
    int GoalId = 0, SubGoalId = 0;

private:
    void Convert(Entity entity, World& world, const Conversion&) override {
        world.Add(entity, GoalTarget{GoalId, SubGoalId});
    }
};
REFLECT_DERIVED(GoalTargetAuthoring, Component, GoalId, SubGoalId)

// What a designer places in a level's scene to become an entity of the battle.
class Deploy : public Component, public ConvertsToEntity {
public:
    bool InvokeAddToGoal(Entity entity) const; // false when it is no target of any goal

protected:
    void OnCreate() override { Owner().GetOrAdd<ConversionMarker>(); }
    // The lower something stands, the nearer it is to us.
    static void PutInDepth(World& world, Entity entity, float zOffset = 0);
};

// A place, for goals that ask who is there. The area is described by GoalAreaAuthoring and its rule.
class DeployArea final : public Deploy {
    void Convert(Entity entity, World&, const Conversion&) override { InvokeAddToGoal(entity); }
};
REFLECT_DERIVED(DeployArea, Component)

} // namespace Dusktide
