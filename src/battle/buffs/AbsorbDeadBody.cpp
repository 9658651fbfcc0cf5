/*
 * Heals units that have AbsorbDeadBody by the number of dead of their own team nearby. Each update
 * first sorts the dead by team and map cell into m_Bodies, then adds up the cells around each
 * unit, so the map must be filled before the healing loop.
 */
#include "battle/buffs/BuffSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/ComponentAuthoring.h"
#include "engine/ecs/MultiMap.h"
#include "engine/ecs/Step.h"
#include "tables/units/BuffVariable.h"

namespace Dusktide {

REFLECT(AbsorbDeadBody, Time, Ratio)

struct AbsorbDeadBodyBuffVariable : BuffVariable<AbsorbDeadBody> {};
REFLECT_DERIVED(AbsorbDeadBodyBuffVariable, BuffVariableBase, Value)
class AbsorbDeadBodyAuthoring final : public ComponentAuthoring<AbsorbDeadBody> {};
REFLECT_DERIVED(AbsorbDeadBodyAuthoring, Component, Time, Ratio)

class AbsorbDeadBodyBuffSystem final : public BuffSystem<AbsorbDeadBody> {
    struct DeadBodyHashKey {
        int TeamId;
        Int2 PosKey; // a cell of the map
        friend bool operator==(const DeadBodyHashKey&, const DeadBodyHashKey&) = default;
    };

    void UpdateBuff(float dt) override {
        // Cleared before the early return, so no bodies from an earlier step stay behind.
        m_Bodies.Clear();
        if (!MapSystem::DataValid || !World().Count(With<AbsorbDeadBody>)) return;
        const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
        ForEach(With<Dead>, [&](Entity body, const TeamId& team, const Translation& at) {
            m_Bodies.Add({team.Value, grid.GetXY(at.Value)}, body);
        });
        ForEach(Without<BuffCreator>,
                [&](HPData& hp, const AbsorbDeadBody& absorb, const TeamId& team, const Translation& at) {
                    const auto bodies = static_cast<float>(CountAround(team.Value, grid.GetXY(at.Value)));
                    // With a Ratio of 0.01, full HP of 200 and 3 bodies this gives 6 HP a second.
                    // Without bodies it gives 0.
                    hp.Restore(absorb.Ratio * dt * hp.Hp.OriginalValue * bodies);
                });
    }
    size_t CountAround(int team, Int2 cell) const {
        // The cell itself and four on each side: 9 by 9, or 81 lookups for each unit.
        constexpr int cells = 4; // in each direction
        size_t count = 0;
        for (int dx = -cells; dx <= cells; ++dx)
            for (int dy = -cells; dy <= cells; ++dy) count += m_Bodies[{team, {cell.X + dx, cell.Y + dy}}].size();
        return count;
    }

    MultiMap<DeadBodyHashKey, Entity> m_Bodies;
};

} // namespace Dusktide

SYSTEM(Dusktide::AbsorbDeadBodyBuffSystem)
