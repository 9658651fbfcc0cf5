#include "battle/buffs/BuffSystem.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Step.h"

namespace Dusktide {

// Those who move, strike and push leave the stunned out themselves.
class DizzinessBuffSystem final : public BuffSystem<Dizziness> {
    void UpdateBuff(float) override {
        ForEach(With<Dizziness>, [](UnitData& unit) { unit.SwitchAnim(UnitAnimType::Idle); });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::DizzinessBuffSystem)
