/*
 * Turns placed units and cars into entities of the battle. Both check their data first and log an
 * error before anything is added, then build the entity, apply their script, report to goals and
 * enter the EntityPool under the id of their scene object. A unit is built by UnitFactory and may
 * announce itself as a boss or a new enemy. A car is built from AddStaticUnit and carries its
 * passengers as a list, not as entities.
 */
#include "levels/scene/DeployUnit.h"

#include "battle/ai/ActionSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/movement/PathFollow.h"
#include "battle/movement/VehicleData.h"
#include "battle/units/EntityPool.h"
#include "battle/units/UnitData.h"
#include "battle/units/UnitFactory.h"
#include "engine/ecs/Transform.h"
#include "framework/debug/Log.h"
#include "levels/GoalComponent.h"
#include "levels/scene/DeployStaticUnit.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/GameUtility.h"
#include "tables/sprites/SpriteData.h"
#include "tables/units/StaticUnitDatabase.h"

namespace Dusktide {

using KorvaneFramework::Log;

void DeployUnit::Convert(Entity entity, World& world, const Conversion& conversion) {
    const Float3 at = Owner().WorldPosition();
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    // Someone who starts on a blocked cell is refused unless IgnorePathFinding is set.
    if (!IgnorePathFinding && !grid.GetGridObject(grid.GetXY(at)).IsWalkable)
        return Log::Error("{0} 位置不可寻路", Owner().Path());
    const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(UnitId);
    if (!unit) return Log::Error("There is no unit {0} for {1}", UnitId, Owner().Path());

    PutInDepth(world, entity);
    UnitFactory::HandleEntity(TeamId, entity, world, UnitId);
    // -1 stands for no extra weapon.
    if (WeaponId != -1) ArmUnit(entity, WeaponId);
    if (CustomBehavior) CustomBehavior->DeployBehavior(world, conversion, entity, UnitLogicType);
    AddRewards(world, entity, DestroyRewardDataList, DestroyRewardItemList);
    GoalComponent& goals = *Game::Goal;
    if (unit->IsBoss) {
        // The stage restarts before OnBoss is raised, so listeners already find the new one.
        goals.RestartStage();
        goals.OnBoss.Raise(entity, *unit);
    }
    if (GameUtility::IsPlayerEnemy(TeamId) || unit->IsBoss) goals.Meet(UnitId); // the Mother is on nobody's side
    InvokeAddToGoal(entity);
    // Reached only by units that passed both checks, so a refused one is not in the pool.
    EntityPool::Add(Owner().Id(), entity);
}

void DeployVehicle::Convert(Entity entity, World& world, const Conversion& conversion) {
    const StaticUnitDataConfig* thing = ConfigComponent::Get<StaticUnitDatabase>()->Find(AssetGuid);
    if (!thing) return Log::Error("There is no car \"{0}\" for {1}", AssetGuid, Owner().Path());
    AddStaticUnit(world, entity, *thing);
    PutInDepth(world, entity);
    // Read after PutInDepth, so that SpeedData starts from the final depth.
    const Float3 at = world.Get<Translation>(entity).Value;
    constexpr float hp = 1000;
    world.Add(entity, HPData{Value(hp)});
    world.Add(entity, Dusktide::TeamId{TeamId});
    // A circle that hangs from its top, where AddStaticUnit gives a box standing on its foot.
    world.Add(entity, BoundsData{BoundsType::Circle, 0, {Bounds, Bounds}, {0.5f, 1}});
    world.Add(entity, VehicleData{});
    world.Add(entity, SpeedData(Speed, at));
    world.Add(entity, DirectionData{Direction});

    Buffer<VehicleExitPoint> exits;
    for (const Float3 exit : ExitPoints) exits.Add({exit});
    world.Add(entity, std::move(exits));
    Buffer<Passenger> passengers;
    for (const UnitDeployConfig& unit : UnitDeployConfigs)
        for (int i = 0; i < unit.Number; ++i) passengers.Add({unit.Id, false, false});
    world.Add(entity, std::move(passengers));

    InvokeAddToGoal(entity);
    EntityPool::Add(Owner().Id(), entity);
    // What follows is only for cars with a script. Anything that every car needs has to come
    // before this line.
    if (!CustomBehavior) return;
    CustomBehavior->DeployBehavior(world, conversion, entity, UnitLogicType::Follow);
    world.Add(entity, AI::ActionHub{});
    world.Add(entity, PathFollow{});
    world.Add(entity, Buffer<PathPos>());
}

} // namespace Dusktide
