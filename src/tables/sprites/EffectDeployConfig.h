#pragma once

#include "engine/core/Math.h"
#include "engine/reflect/Reflect.h"
#include "tables/sprites/SpriteSheetParticleValue.h"

namespace Dusktide {

using namespace Engine;

enum class EcsParticleType { SpriteSheet };
ENUM_NAMES(EcsParticleType, SpriteSheet)

// An effect, named by a table: when a unit appears or dies, a car breaks, a gun fires.
struct EffectDeployConfig {
    EcsParticleType ParticleType = EcsParticleType::SpriteSheet;
    std::string EffectName; // of a SpriteSheetParticleValue; empty for none
    Float3 PosOffset;

    SpriteSheetParticleValue GetParticleId() const; // NoParticle when there is no such effect
};
REFLECT(EffectDeployConfig, ParticleType, EffectName, PosOffset)

} // namespace Dusktide
