#pragma once

#include "battle/render/SpriteData.h"
#include "battle/world/NativeHashMapArray.h"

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
