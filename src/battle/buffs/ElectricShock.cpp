/*
 * Hurts whoever is shocked each time NextAttackTime runs out. The countdown lies in the buff
 * itself, so a buff added anew brings its own.
 */
#include "battle/buffs/BuffSystem.h"
#include "battle/combat/DamageEvent.h"
#include "engine/ecs/Step.h"

namespace Dusktide {

// Those who move and strike leave the shocked out themselves.
class ElectricShockBuffSystem final : public BuffSystem<ElectricShock> {
    void UpdateBuff(float dt) override {
        ForEach(Without<Dead, BuffCreator>, [dt](Entity entity, ElectricShock& shock) {
            shock.NextAttackTime -= dt;
            if (shock.NextAttackTime > 0) return;
            shock.NextAttackTime = shock.AttackInterval;
            // The event names no attacker, though the buff knows its creator.
            Commands().Append(entity, DamageEvent{.Damage = shock.Atk});
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::ElectricShockBuffSystem)
