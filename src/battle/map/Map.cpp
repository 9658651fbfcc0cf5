#include "battle/map/Map.h"

#include "battle/map/MapSystem.h"
#include "framework/debug/Log.h"

namespace Dusktide {

using KorvaneFramework::Log;

void Map::OnCreate() {
    if (!MapData) return Log::Error("The map {0} has no cells; nobody can walk there", Owner().Name);
    MapSystem::SetGrid(MapData->Grid, MapData->WallGrid);
    if (Size != Rect{}) MapSystem::Area = Size;
}

} // namespace Dusktide
