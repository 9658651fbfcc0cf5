#pragma once

#include "engine/core/Math.h"
#include "engine/core/Signal.h"
#include "engine/ecs/Entity.h"

#include <string>

namespace Dusktide {

using namespace Engine;

struct HPData;

// What bosses share. docs/units.md tells how one is made.

struct Hero { // lightning strikes where one of these falls
    using Rare = void;
};
struct BossTurn { // his fight has a second half
    using Rare = void;
    float HpShare;         // at which it begins
    bool HasBegun = false; // and goes on, however much he heals
};
// What has to be worn down before he can be hurt: 1 to 0.
struct BossResistance {
    float Left = 1;
};
struct BossIntent { // what he is about to do, or does: a word beside his name
    using Rare = void;
    const char* Name;
};
struct BelongsToBoss { // on what he has laid, thrown or announced: it goes when he falls
    Entity Boss;
};

// Where the charges of the Knight Thug end. Nothing else ends them, so each arena of his is built around these.
inline constexpr Float3 BrutalChargePoints[] = {
    {-6.56f, -7.65f, 0}, {-6.56f, -16.29f, 0}, {8.93f, -20.89f, 0}, {10.74f, -8.33f, 0}};

// Bosses begin when the talking is over.
bool AreBossesTalking();

// What follows happens around him, wherever he goes: a word beside his name and a red circle that moves with him,
// as long as it may hurt.
void Announce(Entity boss, const char* intent, float radius, float seconds);

// What follows is meant for him: the circle is small, and goes where he goes.
void MarkVictim(Entity victim, Entity boss, float seconds);

// Tells once when he has lost so much.
bool Turns(BossTurn& turn, const HPData& hp);

// He neither moves nor strikes, and stars show it.
void Stun(Entity victim, Entity by, float seconds);

// What hurts as long as it lasts hurts four times a second, so that each blow is seen. The
// seconds that a blow after `time` stands for, 0 between two: it hurts as much at any frame rate.
float SecondsOfBlow(float time, float dt, float between = 0.25f);

// For an EcsEvent: a boss begins, or turns, and nobody misses it.
struct BossRoarsEvent {
    bool Turns = false;
    void Action() const;
};

// For an EcsEvent: the player can't command for a while. Who holds the controls listens to Happens.
struct SealControls {
    int Slots = 0;  // of those that hold somebody and are free, at random
    int Skills = 0; // likewise
    float Seconds = 0;
    bool StopsEnergy = false;

    static inline Signal<const SealControls&> Happens;
    void Action() const { Happens.Raise(*this); }
};

// Something of a boss has become a target of this sub-goal.
inline Signal<const std::string&, Entity> JoinsGoal;

} // namespace Dusktide
