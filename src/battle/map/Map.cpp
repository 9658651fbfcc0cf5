#include "battle/map/Map.h"

#include "battle/map/MapSystem.h"
#include "engine/core/Log.h"

namespace Dusktide {

void Map::OnCreate() {
    if (!MapData) return EngineLog::Error("The map " + Owner().Name + " has no cells; nobody can walk there");
    MapSystem::SetGrid(MapData->Grid, MapData->WallGrid);
    if (Size != Rect{}) MapSystem::Area = Size;
}

} // namespace Dusktide
