/*
 * Turns the effect name from a table into a particle id.
 */
#include "tables/sprites/EffectDeployConfig.h"

#include <stdexcept>

namespace Dusktide {

SpriteSheetParticleValue EffectDeployConfig::GetParticleId() const {
    if (ParticleType != EcsParticleType::SpriteSheet) throw std::out_of_range("ParticleType");
    // An unknown or empty name gives NoParticle instead of throwing.
    return ParseEnum<SpriteSheetParticleValue>(EffectName).value_or(NoParticle);
}

} // namespace Dusktide
