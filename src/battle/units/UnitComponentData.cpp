/*
 * Wraps unit components and damage events as reflected data, so that each can be named and filled
 * in from outside the code. One wrapper holds no value and destroys the entity instead.
 */
#include "tables/ComponentData.h"

#include "battle/ai/Action.h"
#include "battle/combat/DamageEvent.h"
#include "battle/units/UnitData.h"

namespace Dusktide {

struct TeamIdComponentData : ComponentDataBase<TeamId> {};
REFLECT_DERIVED(TeamIdComponentData, ComponentData, Value)

struct HpDataComponentData : ComponentDataBase<HPData> {};
REFLECT_DERIVED(HpDataComponentData, ComponentData, Value)

struct SpeedDataComponentData : ComponentDataBase<SpeedData> {};
REFLECT_DERIVED(SpeedDataComponentData, ComponentData, Value)

struct AttackEvaluateComponentData : ComponentDataBase<AttackEvaluate> {};
REFLECT_DERIVED(AttackEvaluateComponentData, ComponentData, Value)

struct DamageEventBufferElementData : BufferElementDataBase<DamageEvent> {};
REFLECT_DERIVED(DamageEventBufferElementData, ComponentData, Value)

struct DestroyEntityComponentData : ComponentData {
    // Adding this to an entity ends it, so nothing may be added to that entity afterwards.
    void Add(World& world, Entity entity) const override { world.Destroy(entity); }
    // There is nothing to take back.
    void Remove(World&, Entity) const override {}
};
REFLECT_DERIVED(DestroyEntityComponentData, ComponentData)

} // namespace Dusktide
