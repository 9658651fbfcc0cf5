/*
 * Restores Value hit points a second in small parts: at 10, a frame of 0.02 seconds gives 0.2.
 */
#include "battle/buffs/BuffSystem.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Step.h"

namespace Dusktide {

class HealBuffSystem final : public BuffSystem<Heal> {
    void UpdateBuff(float dt) override {
        ForEach([dt](HPData& hp, const Heal& heal) { hp.Restore(heal.Value * dt); });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::HealBuffSystem)
