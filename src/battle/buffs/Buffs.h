#pragma once

#include "battle/world/Value.h"
#include "engine/ecs/Entity.h"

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

} // namespace Dusktide
