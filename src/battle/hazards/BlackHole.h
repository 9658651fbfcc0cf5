#pragma once

#include "engine/ecs/Entity.h"

namespace Dusktide {

// Pulls everybody around toward itself, friend and foe, the farthest most. It needs a place, AttackData and a buffer of
// BlackHoleDragResultEntity, which says in each frame whom it has pulled.
struct BlackHole {
    Engine::Entity Creator; // stays where it is
    float Radius;
    float Force;
};
struct BlackHoleDragResultEntity {
    Engine::Entity Value;
};

} // namespace Dusktide
