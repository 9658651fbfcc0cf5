#pragma once

#include "battle/ai/BehaviorEvaluate.h"
#include "engine/ecs/Conversion.h"

namespace Dusktide {

using namespace Engine;

// How a placed unit takes to a script: not at all, standing still, back and forth, or to its end.
enum class UnitLogicType { None = -1, Stand, Patrol, Follow };
ENUM_NAMES(UnitLogicType, None, Stand, Patrol, Follow)

// A point of a script, placed in a level scene. Units that are joined to it walk on from here.
class CustomBehavior final : public Component, public ConvertsToEntity {
public:
    Dusktide::BehaviorType BehaviorType = Dusktide::BehaviorType::Idle;
    float Time = 0;      // to wait here
    std::string Content; // to say here; the dictionaries know it by its digest
    Ref<CustomBehavior> NextBehavior, LastBehavior;
    Engine::Entity Entity;

    void DeployBehavior(World& world, const Conversion& conversion, Engine::Entity unit, UnitLogicType logic);
    void DeployBehavior(World& world, Engine::Entity unit, UnitLogicType logic, int crowd = 1) const;

protected:
    void OnCreate() override;
    void Convert(Engine::Entity entity, World& world, const Conversion& conversion) override;
};
REFLECT_DERIVED(CustomBehavior, Component, BehaviorType, Time, Content, NextBehavior, LastBehavior)

} // namespace Dusktide
