/*
 * Turns the lights out when a generator is lost. Once a PowerSupply is marked with DestroyTag or
 * Dead, the system takes the component off it, marks all floodlights for destruction and gives
 * living humans Blinding with the generator's miss probability. Humans who arrive afterwards are
 * not affected by it.
 */
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/units/UnitData.h"
#include "battle/world/ComponentAuthoring.h"
#include "engine/ecs/Step.h"
#include "tables/Constant.h"

namespace Dusktide {

// A generator: when it is destroyed, the floodlights go out and defenders often miss for the rest of the night.
struct PowerSupply {
    using Rare = void;
    float MissProbability;
};
REFLECT(PowerSupply, MissProbability)
struct Floodlight {};
REFLECT(Floodlight)

class PowerSupplyAuthoring final : public ComponentAuthoring<PowerSupply> {};
REFLECT_DERIVED(PowerSupplyAuthoring, Component, MissProbability)
class FloodlightAuthoring final : public ComponentAuthoring<Floodlight> {};
REFLECT_DERIVED(FloodlightAuthoring, Component)

class PowerSupplySystem final : public System {
    void OnUpdate() override {
        Engine::World& world = Engine::World::Current();
        for (const Entity supply : world.Entities(With<PowerSupply>, WithAny<DestroyTag, Dead>)) {
            // The value has to be read before the component goes. Removing it makes the loss count
            // once, however long the entity stays Dead.
            const float miss = world.Get<PowerSupply>(supply).MissProbability;
            world.Remove<PowerSupply>(supply);
            ForEach(With<Floodlight>, [](Entity light) { Commands().Add(light, DestroyTag{}); });
            ForEach(With<HumanData>, Without<Dead>, [=](Entity human) {
                Commands().Add(human, Blinding{supply, -1, miss});
            });
        }
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::PowerSupplySystem)
