/*
 * Hands placed entities to the level's goals and sets their depth by their height on the map.
 */
#include "levels/scene/Deploy.h"

#include "engine/ecs/Transform.h"
#include "levels/GoalComponent.h"
#include "tables/Constant.h"
#include "tables/Game.h"

namespace Dusktide {

void AddToGoal::Invoke(Entity entity) const { Game::Goal->AddToGoal(SubGoalId, entity); }

bool Deploy::InvokeAddToGoal(Entity entity) const {
    const std::vector<AddToGoal*> goals = Owner().GetAll<AddToGoal>();
    for (const AddToGoal* goal : goals) goal->Invoke(entity);
    return !goals.empty();
}

void Deploy::PutInDepth(World& world, Entity entity, float zOffset) {
    const Parent* parent = world.TryGet<Parent>(entity); // doors belong to their houses
    const Float3 from = parent ? world.Get<Translation>(parent->Value).Value : Float3();
    // A child's position counts from its parent, so the parent's Y is added and its Z taken off
    // again: with parent Y 3, Z 1 and child Y 2, Z becomes 5 * YRatio - 1.
    Float3& at = world.Edit<Translation>(entity)->Value;
    at.Z = (from.Y + at.Y + zOffset) * Constant::YRatio - from.Z;
}

} // namespace Dusktide
