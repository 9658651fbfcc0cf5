#pragma once

#include "battle/hazards/TerrainSystem.h"

namespace Dusktide {

struct OilTerrain {
    float SlowDownRatio; // of the speed of whoever stands in it
    float OilVolume;     // seconds that it burns
    float NextFireTime;
};
using OilTerrainData = TerrainPatch<OilTerrain>;

// Oil slows everybody in its cell, friend and foe, and for a moment after they have left it.
class OilTerrainSystem final : public TerrainSystem<OilTerrain> {
    void OnUpdate() override;
};

} // namespace Dusktide
