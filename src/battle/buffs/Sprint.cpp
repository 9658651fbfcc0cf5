/*
 * Adds the buff's FixValue to the speed and keeps it up to date, with BuffModifier telling how
 * much of it is in there now.
 */
#include "battle/buffs/BuffModifier.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Step.h"
#include "tables/units/BuffVariable.h"

namespace Dusktide {

REFLECT(Sprint, Time, FixValue)

struct SprintBuffVariable : BuffVariable<Sprint> {};
REFLECT_DERIVED(SprintBuffVariable, BuffVariableBase, Value)

class SprintBuffSystem final : public BuffModifierSystem<Sprint, SpeedData, &SpeedData::FixValue> {
    void UpdateBuff(float dt) override {
        ForEach([](SpeedData& speed, BuffModifier<Sprint>& applied, const Sprint& buff) {
            // From 0.2 applied to 0.5 wanted, the speed gains 0.3.
            speed.FixValue = speed.FixValue - applied.FixValue + buff.FixValue;
            applied.FixValue = buff.FixValue;
        });
        // The first application and the removal are done there.
        BuffModifierSystem::UpdateBuff(dt);
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::SprintBuffSystem)
