#pragma once

#include "battle/world/NativeHashMapArray.h"
#include "tables/sprites/SpriteData.h"

namespace Dusktide {

struct EcsParticleDatabase;

struct SpriteFrameEcsData {
    SpriteUvScaleData Uvs;
    Float4 Color;
};

// The frames of every particle by its id, baked like ReadOnlySpriteData.
struct ReadOnlyParticleData {
    static inline NativeHashMapArray<SpriteFrameEcsData> SpriteSheetParticleData;

    static void BakeParticle(const EcsParticleDatabase& particles);
};

} // namespace Dusktide
