#include "battle/map/MapSystem.h"

#include "engine/ecs/Step.h"
namespace Dusktide {

void MapSystem::SetGrid(NativeGrid<GridNode> pathFindingGrid, NativeGrid<GridNode> wallGrid) {
    PathFindingGrid = std::move(pathFindingGrid);
    WallGrid = std::move(wallGrid);
    Area = PathFindingGrid.GetArea();
    DataValid = true;
}

void MapSystem::DisposeData() {
    DataValid = false;
    PathFindingGrid = WallGrid = {};
    Area = {};
}

} // namespace Dusktide

SYSTEM(Dusktide::MapSystem)
