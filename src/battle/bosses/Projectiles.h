#pragma once

#include "engine/ecs/Entity.h"

namespace Dusktide {

// Hurts only the one it was sent after.
struct FireStar {
    Engine::Entity AttackEntity;
    float Atk;
};

// Hurts everyone on its way, as long as it touches him, until it is back with its thrower.
struct MicBoomerang {
    Engine::Entity TrackTarget; // the thrower
    float Atk;                  // in each frame; see DamageSystem::Frames()
    bool CanRecovery;           // it is on its way back
};

} // namespace Dusktide
