#pragma once

#include "battle/hazards/TerrainSystem.h"

namespace Dusktide {

// Sets everybody in its cell on fire, friend and foe, and oil that it touches alight. It burns until it is removed:
//
//     const Entity fire = TerrainSystem<FireTerrain>::CreateTerrain(at, 1, {.Atk = 5});
//     Commands().Add(fire, SetDestroy{3});
struct FireTerrain {
    float Atk; // a second
};
REFLECT(FireTerrain, Atk)
using FireTerrainData = TerrainPatch<FireTerrain>;

} // namespace Dusktide
