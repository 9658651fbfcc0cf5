/*
 * Adds the buff's FixValue to AttackIntervalFixValue once and takes the same off afterwards.
 * AttackInterval divides by the ratio plus 1, so 2 seconds at ratio 1 become 1.
 */
#include "battle/buffs/BuffModifier.h"
#include "battle/combat/AttackData.h"
#include "engine/ecs/Step.h"
#include "tables/units/BuffVariable.h"

namespace Dusktide {

REFLECT(AdjustAttackInterval, Time, FixValue)

struct AdjustAttackIntervalBuffVariable : BuffVariable<AdjustAttackInterval> {};
REFLECT_DERIVED(AdjustAttackIntervalBuffVariable, BuffVariableBase, Value)

class AdjustAttackIntervalBuffSystem final
    : public BuffModifierSystem<AdjustAttackInterval, AttackData, &AttackData::AttackIntervalFixValue> {};

} // namespace Dusktide

SYSTEM(Dusktide::AdjustAttackIntervalBuffSystem)
