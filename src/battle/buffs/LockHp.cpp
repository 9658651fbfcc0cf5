/*
 * Gives LockHp the handing on that every timed buff has, and lets it be set from a buff table,
 * component data or an authoring component.
 */
#include "battle/buffs/BuffSystem.h"
#include "battle/world/ComponentAuthoring.h"
#include "engine/ecs/Step.h"
#include "tables/ComponentData.h"
#include "tables/units/BuffVariable.h"

namespace Dusktide {

// Creator is left out: BuffSystem fills it in for each hit.
REFLECT(LockHp, ConfigTime)

struct LockHpBuffVariable : BuffVariable<LockHp> {};
REFLECT_DERIVED(LockHpBuffVariable, BuffVariableBase, Value)
struct LockHpComponentData : ComponentDataBase<LockHp> {};
REFLECT_DERIVED(LockHpComponentData, ComponentData, Value)
class LockHpAuthoring final : public ComponentAuthoring<LockHp> {};
REFLECT_DERIVED(LockHpAuthoring, Component, ConfigTime)

// DamageSystem does the rest.
class LockHpBuffSystem final : public BuffSystem<LockHp> {};

} // namespace Dusktide

SYSTEM(Dusktide::LockHpBuffSystem)
