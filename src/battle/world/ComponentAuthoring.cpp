/*
 * Defines the classes through which scene objects get their battle components. Apart from
 * DamageEventAuthoring, they inherit the component's fields together with a Convert that copies
 * them onto the entity. The REFLECT_DERIVED lines name the fields that a scene can write.
 */
#include "battle/world/ComponentAuthoring.h"

#include "battle/combat/DamageEvent.h"
#include "battle/combat/EffectOnDestroyData.h"
#include "battle/combat/NeedHpBar.h"
#include "battle/hazards/TerrainSystem.h"
#include "battle/movement/VehicleData.h"
#include "battle/units/UnitData.h"

namespace Dusktide {

class SpeedDataAuthoring final : public ComponentAuthoring<SpeedData> {};
// These are the component's own field names, so renaming one in SpeedData means changing it here
// and in the scenes that write it.
REFLECT_DERIVED(SpeedDataAuthoring, Component, BasicValue, FixValue, LastTranslation, Last2Translation, SpeedTest)

class HPDataAuthoring final : public ComponentAuthoring<HPData> {};
REFLECT_DERIVED(HPDataAuthoring, Component, Hp)

// With hit points of its own, the object can be destroyed.
class DamageEventAuthoring final : public Component, public ConvertsToEntity {
    // Adds an empty buffer. There are no fields to copy from a scene, so this class has its own
    // Convert instead of the template's.
    void Convert(Entity entity, World& world, const Conversion&) override { world.Add(entity, Buffer<DamageEvent>()); }
};
REFLECT_DERIVED(DamageEventAuthoring, Component)

class DirectionDataAuthoring final : public ComponentAuthoring<DirectionData> {};
REFLECT_DERIVED(DirectionDataAuthoring, Component, Value)

class EffectOnDestroyDataAuthoring final : public ComponentAuthoring<EffectOnDestroyData> {};
REFLECT_DERIVED(EffectOnDestroyDataAuthoring, Component, EcsParticleType, ParticleId, PositionOffset)

class NeedHpBarAuthoring final : public ComponentAuthoring<NeedHpBar> {};
REFLECT_DERIVED(NeedHpBarAuthoring, Component, HeadPos, Scale)

class TerrainDataAuthoring final : public ComponentAuthoring<TerrainData> {};
REFLECT_DERIVED(TerrainDataAuthoring, Component, Radius)

// The box of a vehicle.
class EntityBoxCollider2D final : public ComponentAuthoring<ColliderData> {};
REFLECT_DERIVED(EntityBoxCollider2D, Component, Offset, Size)

} // namespace Dusktide
