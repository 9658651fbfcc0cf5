/*
 * Asks for a path from the grid cell a unit stands in to the cell of a target point, so the unit
 * needs a Translation first.
 */
#pragma once

#include "battle/map/MapSystem.h"
#include "battle/movement/PathFollow.h"
#include "engine/ecs/Transform.h"
#include "engine/ecs/World.h"

namespace Dusktide {

inline void WalkTo(World& world, Entity unit, Float2 target) {
    const auto& grid = MapSystem::PathFindingGrid;
    world.Add(unit,
              PathFindingParams{
                  grid.GetXY(world.Get<Translation>(unit).Value), grid.GetXY(target), {target.X, target.Y}, false});
}

} // namespace Dusktide
