#pragma once

#include "engine/core/Math.h"
#include "engine/reflect/Reflect.h"
#include "framework/audio/AudioEnum.h"

namespace EcsParticleSystem {

using namespace Engine;

struct EcsParticle {
    int Id = 0; // its place in the table, and its SpriteSheetParticleValue
    std::string Label;
    bool Loop = false;
    float LifeTime = -1;                          // seconds; -1: until something removes it
    KorvaneFramework::Runtime::AudioEnum Sound{}; // heard when it appears
};
REFLECT(EcsParticle, Id, Label, Loop, LifeTime, Sound)

struct SpriteSheetParticle : EcsParticle {
    float Interval = 0.1f;            // seconds a frame
    std::vector<std::string> Sprites; // one a frame, named as in the battle atlas
    std::vector<Color> Colors;        // of the frames; white where there is none
};
REFLECT_DERIVED(SpriteSheetParticle, EcsParticle, Interval, Sprites, Colors)

} // namespace EcsParticleSystem

namespace Dusktide {

struct EcsParticleDatabase {
    std::vector<EcsParticleSystem::SpriteSheetParticle> SpriteSheetParticle;
};
REFLECT(EcsParticleDatabase, SpriteSheetParticle)

} // namespace Dusktide
