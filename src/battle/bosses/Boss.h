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
struct BossIntent { // what he is about to do, or does: a word beside his name
    using Rare = void;
    const char* Name;
};
struct BelongsToBoss { // on what he has laid, thrown or announced: it goes when he falls
    Entity Boss;
};

struct ChargeMark {}; // a piece of the lane that MarkCharge lays

// Where the charges of the Knight Thug end. Nothing else ends them, so each arena of his is built around these.
inline constexpr Float3 BrutalChargePoints[] = {
    {-6.56f, -7.65f, 0}, {-6.56f, -16.29f, 0}, {8.93f, -20.89f, 0}, {10.74f, -8.33f, 0}};

// A lane on the ground, and its end: he will come this way. Who lays it takes it up again, by its ChargeMark.
void MarkCharge(Entity boss, Float3 from, Float3 to);

// For an EcsEvent: a boss begins, or turns, and nobody misses it.
struct BossRoarsEvent {
    bool Turns = false;
    void Action() const;
};

} // namespace Dusktide
