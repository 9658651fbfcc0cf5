#include "battle/map/MapSystem.h"
#include "battle/units/UnitLogic.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Now and then a grenade follows his shot.
struct Survivor {
    using Rare = void;
    int GrenadeCount = 0;
    float GrenadeProbability = 0.1f; // with each shot
};
REFLECT(Survivor, GrenadeCount, GrenadeProbability)

struct SurvivorLogicVariable : UnitLogicVariable<Survivor> {};
REFLECT_DERIVED(SurvivorLogicVariable, UnitLogicVariableBase, Value)

class SurvivorUnitSystem final : public System {
    void OnUpdate() override {
        if (!MapSystem::DataValid) return;
        ForEach([](Entity entity, Survivor& survivor, const AttackAction& action, const TeamId& team,
                   const Translation& at, Random& random) {
            if (!action.IsAttack || survivor.GrenadeCount <= 0 || random.Float() >= survivor.GrenadeProbability) return;
            --survivor.GrenadeCount;
            // At the corner of the target's cell, and there it stays: whoever keeps moving gets away.
            const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
            const Int2 cell = grid.GetXY(at.Value + action.RelativePosition);
            ThrowGrenade(entity, team, at.Value, grid.GetWorldPosition(cell.X, cell.Y));
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::SurvivorUnitSystem)
