/*
 * Heals units that have AbsorbZombie by the number of zombies of their own team nearby. The count
 * comes from the shared quadrant map, so nothing is gathered or kept here between updates.
 */
#include "battle/buffs/BuffSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/ComponentAuthoring.h"
#include "engine/ecs/Step.h"
#include "tables/units/BuffVariable.h"

namespace Dusktide {

REFLECT(AbsorbZombie, Time, Ratio)

struct AbsorbZombieBuffVariable : BuffVariable<AbsorbZombie> {};
REFLECT_DERIVED(AbsorbZombieBuffVariable, BuffVariableBase, Value)
class AbsorbZombieAuthoring final : public ComponentAuthoring<AbsorbZombie> {};
REFLECT_DERIVED(AbsorbZombieAuthoring, Component, Time, Ratio)

namespace {

int CountZombiesAround(Float3 at, int team) {
    constexpr int cells = 4; // in each direction
    const int key = QuadrantSystem::GetStandardPosHashMapKey(at);
    int count = 0;
    // A square of 9 by 9 cells, so corners count although they are farther away. Nothing leaves
    // out the unit itself: a zombie listed in the map is among those it counts.
    for (int dx = -cells; dx <= cells; ++dx)
        for (int dy = -cells; dy <= cells; ++dy)
            for (const QuadrantData& other :
                 QuadrantSystem::EntityNativeMultiHashMap[QuadrantSystem::GetNeighborStandardHashMapKey(key, dx, dy)])
                count += other.TeamId == team && other.UnitType == UnitType::Zombie;
    return count;
}

} // namespace

class AbsorbZombieBuffSystem final : public BuffSystem<AbsorbZombie> {
    void UpdateBuff(float dt) override {
        ForEach(Without<BuffCreator>,
                [dt](HPData& hp, const AbsorbZombie& absorb, const TeamId& team, const Translation& at) {
                    const auto zombies = static_cast<float>(CountZombiesAround(at.Value, team.Value));
                    // Grows with the crowd: a Ratio of 0.01 and full HP of 100 give 5 HP a second
                    // among 5 zombies.
                    hp.Restore(absorb.Ratio * dt * hp.Hp.OriginalValue * zombies);
                });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::AbsorbZombieBuffSystem)
