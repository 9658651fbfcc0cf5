#pragma once

#include "engine/ecs/World.h"
#include "engine/reflect/Reflect.h"

#include <memory>

namespace Dusktide {

// A component that a table puts on an entity or takes off it. Tables name it by its class.
struct ComponentData {
    virtual ~ComponentData() = default;
    virtual void Add(Engine::World& world, Engine::Entity entity) const = 0;
    virtual void Remove(Engine::World& world, Engine::Entity entity) const = 0;
};
REFLECT(ComponentData)

template <class T> struct ComponentDataBase : ComponentData {
    T Value{};
    void Add(Engine::World& world, Engine::Entity entity) const override { world.Add(entity, Value); }
    void Remove(Engine::World& world, Engine::Entity entity) const override { world.Remove<T>(entity); }
};

// For entities that have a buffer of T already.
template <class T> struct BufferElementDataBase : ComponentData {
    T Value{};
    void Add(Engine::World& world, Engine::Entity entity) const override { world.Append(entity, Value); }
    void Remove(Engine::World& world, Engine::Entity entity) const override { world.Remove<Engine::Buffer<T>>(entity); }
};

} // namespace Dusktide
