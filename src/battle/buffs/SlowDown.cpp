/*
 * Takes the buff's FixValue off the speed once and gives it back when the buff is gone.
 */
#include "battle/buffs/BuffModifier.h"
#include "battle/units/UnitData.h"
#include "battle/world/ComponentAuthoring.h"
#include "engine/ecs/Step.h"
#include "tables/ComponentData.h"
#include "tables/units/BuffVariable.h"

namespace Dusktide {

REFLECT(SlowDown, Time, FixValue)

struct SlowDownBuffVariable : BuffVariable<SlowDown> {};
REFLECT_DERIVED(SlowDownBuffVariable, BuffVariableBase, Value)
struct SlowDownComponentData : ComponentDataBase<SlowDown> {};
REFLECT_DERIVED(SlowDownComponentData, ComponentData, Value)
class SlowDownAuthoring final : public ComponentAuthoring<SlowDown> {};
REFLECT_DERIVED(SlowDownAuthoring, Component, Time, FixValue)

class SlowDownBuffSystem final : public BuffModifierSystem<SlowDown, SpeedData, &SpeedData::FixValue> {
    // The base class adds, so the sign is turned here: 0.5 goes in as -0.5, is remembered so, and
    // taking that away later gives 0.5 back.
    FixValue Effect(const SlowDown& buff) const override { return FixValue{} - buff.FixValue; }
};

} // namespace Dusktide

SYSTEM(Dusktide::SlowDownBuffSystem)
