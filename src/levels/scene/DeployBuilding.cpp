/*
 * Turns a placed house into entities: the building with its walkable cells and list of doors, a
 * separate entity for the front, and whoever is deployed in its rooms. Convert does this once, and
 * the doors are tied to the house through JoinBuilding. Afterwards BuildingFrontSystem looks at
 * the building through the front's BuildingFront in each update and fades the front once IsOpen is
 * set.
 */
#include "levels/scene/DeployBuilding.h"

#include "battle/map/BuildingData.h"
#include "battle/map/MapSystem.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "framework/debug/Log.h"
#include "levels/scene/DeployStaticUnit.h"
#include "tables/ConfigComponent.h"
#include "tables/sprites/SpriteData.h"
#include "tables/units/StaticUnitDatabase.h"

namespace Dusktide {

using KorvaneFramework::Log;

namespace {

Buffer<WalkableCell> CellsInside(const BuildingData& building) {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    Buffer<WalkableCell> cells;
    // Steps by whole units from the lower edge and includes the upper one: a width of 3 around X
    // 10 tries 8.5, 9.5, 10.5 and 11.5.
    for (float x = building.XMin; x <= building.XMax; ++x)
        for (float y = building.YMin; y <= building.YMax; ++y) {
            const Int2 cell = grid.GetXY(Float2{x, y});
            if (building.IsInBuilding({x, y, 0}) && grid.GetGridObject(cell).IsWalkable) cells.Add({cell});
        }
    return cells;
}

} // namespace

void DeployBuilding::Convert(Entity entity, World& world, const Conversion& conversion) {
    const Float3 at = Owner().WorldPosition();
    const Float2 min = at.Xy() - Size / 2, max = at.Xy() + Size / 2;
    const BuildingData building{Size, min.X, max.X, min.Y, max.Y, IsOpen};
    world.Add(entity, building);
    world.Add(entity, CellsInside(building));
    AddFront(world, entity);
    AddDoors(world, entity, conversion);
    DeployUnitArea::Execute(at, Size, *this);
    InvokeAddToGoal(entity);
}

void DeployBuilding::AddFront(World& world, Entity building) const {
    if (AssetGuid.empty()) return;
    const StaticUnitDataConfig* thing = ConfigComponent::Get<StaticUnitDatabase>()->Find(AssetGuid);
    if (!thing) return Log::Error("There is no thing \"{0}\" for {1}", AssetGuid, Owner().Path());
    // With a height of 2 the foot lies 2 below the middle: 1 to the edge of the rooms and 1 for
    // the wall.
    const Float3 foot = Owner().WorldPosition() - Float3{0, Size.Y / 2 + 1, 0}; // the wall is one cell thick
    const Entity front = world.Create(Translation{foot}, Rotation{}, LocalToWorld{}, BuildingFront{building});
    AddStaticUnit(world, front, *thing);
    PutInDepth(world, front);
}

void DeployBuilding::AddDoors(World& world, Entity building, const Conversion& conversion) const {
    Buffer<DoorDataBuffer> doors;
    for (const DeployDoor* door : Owner().GetAllInChildren<DeployDoor>()) {
        // Asks for the door's entity by its object, so the house can write to it from its own
        // conversion. A door that is converted later finds its DoorData and keeps this house.
        const Entity entity = conversion.PrimaryEntity(&door->Owner());
        doors.Add({entity, door->AttackPos()});
        door->JoinBuilding(world, entity, building);
    }
    world.Add(building, std::move(doors));
}

class BuildingFrontSystem final : public System {
    void OnUpdate() override;
};

void BuildingFrontSystem::OnUpdate() {
    constexpr float seenThrough = 0.2f, fading = 2; // a second
    // Loses 2 a second, so an alpha of 1 comes down to 0.2 in 0.4 seconds and stays there. Nothing
    // here raises it again.
    const float faded = fading * TimeSystem::DeltaTime();
    ForEach([=](SpriteColor& color, const BuildingFront& front) {
        const BuildingData* building = TryGet<BuildingData>(front.Building);
        if (building && building->IsOpen) color.Value.W = std::max(color.Value.W - faded, seenThrough);
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::BuildingFrontSystem)
