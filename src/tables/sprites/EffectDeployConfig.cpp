#include "tables/sprites/EffectDeployConfig.h"

#include "tables/sprites/SpriteSheetParticleValue.h"

#include <stdexcept>

namespace Dusktide {

int EffectDeployConfig::GetParticleId() const {
    if (ParticleType != EcsParticleType::SpriteSheet) throw std::out_of_range("ParticleType");
    const auto value = ParseEnum<SpriteSheetParticleValue>(EffectName);
    return value ? static_cast<int>(*value) : -1;
}

} // namespace Dusktide
