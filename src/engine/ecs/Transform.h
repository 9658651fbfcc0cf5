#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/System.h"

namespace Engine {

struct Translation {
    Float3 Value; // below its parent, if it has one
};
struct Rotation {
    Quaternion Value; // all zero, as in a new entity, turns nothing
};
struct Scale {
    Float3 Value;
};
// Follows another entity. When that one is gone, this one stays where it was.
struct Parent {
    Entity Value;
};
struct Child { // in a buffer; whoever attaches an entity keeps the list
    Entity Value;
};
struct LocalToParent {
    Float4x4 Value;
};
// Translation × rotation × scale, those that are there. Right from the entity's creation, then once a frame.
struct LocalToWorld {
    Float4x4 Value;
};

class TransformSystem final : public System {
    void OnUpdate() override;
};

bool IsPlacement(ComponentId type); // does LocalToWorld depend on it?
void FillLocalToWorld(EntityStore& store, Entity entity);

} // namespace Engine
