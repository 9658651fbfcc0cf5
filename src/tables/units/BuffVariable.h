#pragma once

#include "engine/ecs/World.h"
#include "engine/reflect/Reflect.h"

#include <memory>

namespace Dusktide {

// A buff that a table gives to a unit or a weapon. Tables name it by its class.
struct BuffVariableBase {
    virtual ~BuffVariableBase() = default;
    virtual void AddComponent(Engine::World& world, Engine::Entity entity) const = 0;
};
REFLECT(BuffVariableBase)
using BuffVariables = std::vector<std::shared_ptr<BuffVariableBase>>;

// struct PoisonBuffVariable : BuffVariable<Poison> {};
// REFLECT_DERIVED(PoisonBuffVariable, BuffVariableBase, Value)
template <class T> struct BuffVariable : BuffVariableBase {
    T Value{};
    void AddComponent(Engine::World& world, Engine::Entity entity) const override { world.Add(entity, Value); }
};

} // namespace Dusktide
