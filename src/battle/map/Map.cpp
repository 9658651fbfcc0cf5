#include "battle/map/Map.h"

#include "battle/map/MapSystem.h"
#include "framework/debug/Log.h"
#include "tables/Constant.h"

namespace Dusktide {

using KorvaneFramework::Log;

namespace {

// The picture ends where the map does, and would show only half of whoever walks along its sides.
void CloseSides(NativeGrid<GridNode>& grid) {
    for (int y = 0; y < grid.Height; ++y)
        for (const int x : {0, grid.Width - 1}) grid.SetGridObject(x, y, {false, Constant::BlockCost});
}

} // namespace

void Map::OnCreate() {
    if (!MapData) return Log::Error("The map {0} has no cells; nobody can walk there", Owner().Name);
    NativeGrid<GridNode> paths = MapData->Grid;
    CloseSides(paths);
    MapSystem::SetGrid(std::move(paths), MapData->WallGrid);
    if (Size != Rect{}) MapSystem::Area = Size;
}

} // namespace Dusktide
