#pragma once

#include "battle/world/MapSystem.h"
#include "battle/world/PathFollow.h"
#include "battle/world/UnitData.h"
#include "engine/ecs/Transform.h"
#include "shell/config/Constant.h"

namespace Dusktide {

// A unit with all that walking needs.
inline Entity AddWalker(World& world, Float2 at, int team, float speed = 1) {
    const bool isZombie = team == Constant::PlayerZombieTeamId;
    const Float3 place{at.X, at.Y, at.Y * Constant::YRatio};
    const ORCA::ORCAAgent agent{
        .teamId = team, .position_ = at, .maxNeighbors_ = 3, .maxSpeed_ = speed, .neighborDist_ = 0.45f, .radius_ = 0.3f,
        .timeHorizon_ = 1, .timeHorizonObst_ = 0.05f};
    const Entity unit = world.Create(Translation{place}, Rotation{}, Scale{{1, 1, 1}}, LocalToWorld{}, TeamId{team},
                                     UnitData{isZombie ? UnitType::Zombie : UnitType::Human}, SpeedData(speed, place),
                                     BoundsData{}, agent, PathFollow{-1, place}, Buffer<PathPos>());
    return unit;
}

inline void WalkTo(World& world, Entity unit, Float2 target) {
    const auto& grid = MapSystem::PathFindingGrid;
    world.Add(unit, PathFindingParams{grid.GetXY(world.Get<Translation>(unit).Value), grid.GetXY(target),
                                      {target.X, target.Y}, false});
}

} // namespace Dusktide
