#pragma once

#include "engine/ecs/World.h"
#include "engine/reflect/Reflect.h"

#include <memory>

namespace Dusktide {

// What makes a kind of unit special, with its numbers. Tables name it by its class.
struct UnitLogicVariableBase {
    virtual ~UnitLogicVariableBase() = default;
    virtual void AddComponent(Engine::World& world, Engine::Entity entity) const = 0;
};
REFLECT(UnitLogicVariableBase)
using UnitLogicVariables = std::vector<std::shared_ptr<UnitLogicVariableBase>>;

// struct MinerLogicVariable : UnitLogicVariable<MinerData> {};
// REFLECT_DERIVED(MinerLogicVariable, UnitLogicVariableBase, Value)
template <class T> struct UnitLogicVariable : UnitLogicVariableBase {
    T Value{};
    void AddComponent(Engine::World& world, Engine::Entity entity) const override { world.Add(entity, Value); }
};

} // namespace Dusktide
