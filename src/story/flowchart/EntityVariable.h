#pragma once

#include "engine/ecs/Entity.h"
#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// Lets conversations speak of somebody whom the level's designer has placed: in the battle that is an entity, and the
// object is gone. It is called by the name of the object that carries this.
class EntityVariable final : public Component {
public:
    Ref<Object> Value;

    static Entity Find(std::string_view name); // in the level's scene; none when he never came or the battle is over

protected:
    void OnCreate() override;

private:
    int EntityHashCode = 0;
};
REFLECT_DERIVED(EntityVariable, Component, Value)

} // namespace Dusktide
