/*
 * Holds the level's grids from SetGrid to DisposeData and updates their regions while they are
 * valid.
 */
#include "battle/map/MapSystem.h"

#include "engine/ecs/Step.h"

namespace Dusktide {

void MapSystem::SetGrid(NativeGrid<GridNode> pathFindingGrid, NativeGrid<GridNode> wallGrid) {
    PathFindingGrid = std::move(pathFindingGrid);
    WallGrid = std::move(wallGrid);
    Area = PathFindingGrid.GetArea();
    // Regions compares nothing but the count of changes, which a new grid may share with the old
    // one.
    Regions = {};
    DataValid = true;
}

void MapSystem::OnUpdate() {
    if (DataValid) Regions.Update(PathFindingGrid);
}

bool MapSystem::CanReach(Float3 from, Float3 to) {
    return Regions.IsReachable(PathFindingGrid.GetXY(from), PathFindingGrid.GetXY(to));
}

void MapSystem::DisposeData() {
    DataValid = false;
    PathFindingGrid = WallGrid = {};
    Area = {};
}

} // namespace Dusktide

SYSTEM(Dusktide::MapSystem)
