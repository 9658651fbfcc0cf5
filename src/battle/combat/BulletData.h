#pragma once

#include "engine/ecs/Entity.h"

namespace Dusktide {

struct BulletData {
    Engine::Entity Shooter;
    int Atk;
    float RepulseForce;
    int HitCount;
    int MaxPenetrateCount;
    float MaxDistance; // -1: as far as the map goes
    float AlreadyMoveDistance;
};

// Buffer of a bullet: whom it flies past from now on.
struct EntityBuffer {
    Engine::Entity Value;
};

// On those who see bullets coming.
struct AvoidBulletData {
    using Rare = void;
    float Probability;
};

// A bullet that follows its target.
struct BulletTrackData {
    Engine::Entity TrackTarget;
    bool NeedFindNewTarget;
};

} // namespace Dusktide
