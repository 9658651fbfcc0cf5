#pragma once

#include "engine/ecs/Entity.h"

namespace Dusktide {

// What lies or flies about until it goes off. It needs a place, a TeamId and AttackData, whose attack is the damage of
// the blast; what CreateParticle returns makes its picture.

// Explodes when somebody comes closer than its radius.
struct Landmine {
    Engine::Entity Creator;
    bool FriendlyDamage; // minds everybody but its creator, else only other teams
    float Radius;        // of the blast too
};
struct LandmineBoom {}; // it goes off in this frame

// Goes off after a time, and then like a mine that minds other teams.
struct Grenade {
    Engine::Entity Creator;
    float LeadTime;
    float Radius;
};

} // namespace Dusktide
