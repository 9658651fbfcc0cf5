/*
 * Keeps the id of a placed object from its creation on, so that its entity can be found by the
 * variable's name later.
 */
#include "story/flowchart/EntityVariable.h"

#include "battle/units/EntityPool.h"
#include "levels/LevelSystem.h"

namespace Dusktide {

void EntityVariable::OnCreate() {
    if (Value) EntityHashCode = Value->Id();
}

Entity EntityVariable::Find(std::string_view name) {
    const Object* scene = LevelSystem::CurrentScene();
    const auto* variable = scene ? scene->Find<EntityVariable>(name) : nullptr;
    // No scene or no such variable gives an empty Entity.
    return variable ? EntityPool::GetEntity(variable->EntityHashCode) : Entity{};
}

} // namespace Dusktide
