/*
 * Hurts a poisoned unit by Atk once an Interval in the name of its creator, and marks it dead if
 * it has no hit points left. NextAtkTime comes with the buff: at 0 the first blow falls at once,
 * at 2 after two seconds.
 */
#include "battle/buffs/BuffSystem.h"
#include "battle/combat/DamageEvent.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Step.h"
#include "tables/units/BuffVariable.h"

namespace Dusktide {

REFLECT(Poison, Time, Interval, NextAtkTime, Atk)

struct PoisonBuffVariable : BuffVariable<Poison> {};
REFLECT_DERIVED(PoisonBuffVariable, BuffVariableBase, Value)

class PoisonBuffSystem final : public BuffSystem<Poison> {
    void UpdateBuff(float dt) override {
        // Leaving out the dead keeps a unit from dying again at each interval.
        ForEach(Without<BuffCreator, Dead, DestroyTag>,
                [dt](Entity entity, UnitData& unit, const HPData& hp, Poison& poison, const Translation& at) {
                    poison.NextAtkTime -= dt;
                    if (poison.NextAtkTime > 0) return;
                    poison.NextAtkTime = poison.Interval;
                    Commands().Append(
                        entity, DamageEvent{.Attacker = poison.Creator, .AttackerPos = at.Value, .Damage = poison.Atk});
                    // The blow just appended is not in these hit points yet; they show what
                    // earlier ones left.
                    if (hp.Hp.CurrentValue > 0) return;
                    Commands().Add(entity, Dead{});
                    unit.SwitchAnim(UnitAnimType::Dead);
                });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::PoisonBuffSystem)
