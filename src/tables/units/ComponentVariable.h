#pragma once

#include "engine/ecs/World.h"
#include "engine/reflect/Reflect.h"

#include <memory>

namespace Dusktide {

// What a table gives to an entity when it is made: one component, with its numbers. Tables name it by its class.
struct ComponentVariableBase {
    virtual ~ComponentVariableBase() = default;
    virtual void AddComponent(Engine::World& world, Engine::Entity entity) const = 0;
};

template <class Base, class T> struct ComponentVariable : Base {
    T Value{};
    void AddComponent(Engine::World& world, Engine::Entity entity) const override { world.Add(entity, Value); }
};

} // namespace Dusktide
