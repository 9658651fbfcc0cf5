/*
 * Lets a unit with ZombieMotherData bring forth zombies one unit of length towards the target of
 * its AttackAction. The loop checks the conditions and queues a birth in m_Births; the zombie
 * itself is made when the main thread runs the queue. GameTimer paces the births and ZombieNumber
 * counts them down, until the component is taken away and the loop no longer matches her.
 */
#include "battle/ai/Action.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitFactory.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Sends a zombie ahead whenever she stands before an enemy.
struct ZombieMotherData {
    using Rare = void;
    int ZombieId = -1;
    float CheckRadius = 0;
    float ColdDown = 1; // seconds between two births
    float ZombieNumber = 0;

    float GameTimer = 0; // since the last birth
};
REFLECT(ZombieMotherData, ZombieId, CheckRadius, ColdDown, ZombieNumber)

struct ZombieMotherLogicVariable : UnitLogicVariable<ZombieMotherData> {};
REFLECT_DERIVED(ZombieMotherLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct SpawnLittleZombie {
    // Plain values and no entity, so the birth doesn't depend on the mother still being there when
    // the queue runs.
    int SpawnId;
    Float3 SpawnTranslation;
    void Action() const { UnitFactory::SpawnUnitEntity(Constant::PlayerZombieTeamId, SpawnId, SpawnTranslation); }
};

} // namespace

class ZombieMotherSystem final : public System {
    void OnUpdate() override {
        if (!MapSystem::DataValid) return;
        const float dt = TimeSystem::DeltaTime();
        ForEach(Without<Dead>,
                [dt, this](Entity mother, ZombieMotherData& data, const AttackAction& action, const Translation& at) {
                    // Time counts on while she is dizzy or has no target, so a birth may be due as
                    // soon as that ends.
                    data.GameTimer += dt;
                    if (data.GameTimer < data.ColdDown || Has<Dizziness>(mother)) return;
                    const LocalToWorld* target = TryGet<LocalToWorld>(action.Target);
                    if (!target) return;
                    const Float3 way = target->Value.Position() - at.Value;
                    if (Length(way.Xy()) > data.CheckRadius) return;
                    // Reset before the ground is tested: if the cell ahead can't be walked on, a
                    // full ColdDown passes until the next try, but ZombieNumber isn't used up.
                    data.GameTimer = 0;
                    const Float3 ahead = at.Value + NormalizeSafe(way);
                    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
                    if (!grid.GetGridObject(grid.GetXY(ahead)).IsWalkable) return;
                    Commands().Add(mother, Dizziness{1, mother});
                    m_Births.Add({data.ZombieId, ahead});
                    // Counted after the birth: 3 gives three births, 2.5 also three, and 0 still
                    // gives one.
                    if (--data.ZombieNumber <= 0) Commands().Remove<ZombieMotherData>(mother);
                });
    }

    EcsEvent<SpawnLittleZombie> m_Births;
};

} // namespace Dusktide

SYSTEM(Dusktide::ZombieMotherSystem)
