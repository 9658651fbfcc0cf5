#pragma once

#include "tables/sprites/EffectDeployConfig.h"

namespace Dusktide {

// Played once when the entity dies or is removed.
struct EffectOnDestroyData {
    using Rare = void;
    Dusktide::EcsParticleType EcsParticleType;
    SpriteSheetParticleValue ParticleId;
    Float3 PositionOffset;
};

} // namespace Dusktide
