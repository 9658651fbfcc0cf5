#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/Entity.h"

namespace Dusktide {

using namespace Engine;

// What bosses share. docs/units.md tells how one is made.

struct Hero { // lightning strikes where one of these falls
    using Rare = void;
};
struct BossTurn { // his fight has a second half
    using Rare = void;
    float HpShare; // at which it begins
};
struct BelongsToBoss { // on what he has laid, thrown or announced: it goes when he falls
    Entity Boss;
};

// A lane on the ground, and its end: he will come this way, after so many seconds and at this speed. It closes behind
// him.
void MarkCharge(Entity boss, Float3 from, Float3 to, float seconds, float speed);

// For an EcsEvent: a boss turns, and nobody misses it.
struct BossTurnsEvent {
    void Action() const;
};

} // namespace Dusktide
