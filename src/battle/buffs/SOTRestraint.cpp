/*
 * Lets SOTRestraint be set from a table and handed on to those who are hit; its values for damage
 * are only carried along here.
 */
#include "battle/buffs/BuffSystem.h"
#include "engine/ecs/Step.h"
#include "tables/units/BuffVariable.h"

namespace Dusktide {

REFLECT(SOTRestraint, Time, NextAttackTime, ElectricShockDamage, ElectricShockAttackInterval)

struct SOTRestraintBuffVariable : BuffVariable<SOTRestraint> {};
REFLECT_DERIVED(SOTRestraintBuffVariable, BuffVariableBase, Value)

class SOTRestraintBuffSystem final : public BuffSystem<SOTRestraint> {};

} // namespace Dusktide

SYSTEM(Dusktide::SOTRestraintBuffSystem)
