#pragma once

#include "engine/ecs/Entity.h"
#include "tables/Value.h"

namespace Dusktide {

// Timed states of a unit. Time counts down on the battle clock; -1 never ends.

struct SlowDown {
    Engine::Entity Creator;
    float Time;
    Dusktide::FixValue FixValue; // taken off the speed
};
struct Dizziness { // stands still: no steps, no blows, no pushes
    float Time;
    Engine::Entity Creator;
};
struct ElectricShock { // neither moves nor strikes
    Engine::Entity Creator;
    float Time;
};
struct LockHp { // cannot be hurt
    Engine::Entity Creator;
    float ConfigTime;
};
struct Blinding { // its blows may miss
    Engine::Entity Creator;
    float Time;
    float MissProbability;
};

struct ZombieStealth {}; // humans don't see it
struct AntiFlying {      // no vehicle flings it away
    Engine::Entity Creator;
    float Time;
};

// An entity that holds the buffs of a weapon's kind. Whom it hits is told to it and gets copies of them.
struct BuffCreator {};
struct ActingOnEntityBuffer { // its buffer
    Engine::Entity Creator;   // on whose behalf
    Engine::Entity Value;     // whom
};

} // namespace Dusktide
