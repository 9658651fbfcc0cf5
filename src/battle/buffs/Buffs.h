#pragma once

#include "engine/ecs/World.h"
#include "tables/Value.h"

namespace Dusktide {

// States of a unit that last for a time. Each is a component: add it through Commands() to give it or to renew it,
// remove it to end it. Time counts down in seconds of the battle; -1 never ends. What a buff does stands in the file of
// its name.

struct SlowDown {
    using Rare = void;
    Engine::Entity Creator; // on whose behalf; may be none
    float Time = -1;
    Dusktide::FixValue FixValue; // taken off the speed: a ratio of 0.5 halves it
};
struct Sprint {
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
    Dusktide::FixValue FixValue; // added to the speed, also when it changes meanwhile
};
struct AdjustAttackInterval {
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
    Dusktide::FixValue FixValue; // a ratio of 1 halves the time between two blows, a constant lengthens it
};

struct Dizziness { // stands still: no steps, no blows, no pushes
    float Time = -1;
    Engine::Entity Creator;
};
struct LockHp { // cannot be hurt
    using Rare = void;
    Engine::Entity Creator;
    float ConfigTime = -1;
};
struct SOTRestraint { // does nothing of its own
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
    float NextAttackTime = 0, ElectricShockDamage = 0, ElectricShockAttackInterval = 0;
};

struct OnFire {
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
    float Atk = 0, AtkInterval = 1;
};
struct Poison { // its creator gets the credit
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
    float Interval = 1, NextAtkTime = 0, Atk = 0;
};
struct ElectricShock { // neither moves nor strikes
    Engine::Entity Creator;
    float Time = -1;
    float Atk = 0, AttackInterval = 1, NextAttackTime = 0;
};

struct Stealth { // fades from the player's sight; who must not be attacked either needs ZombieStealth
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
    float CurrentTime = 0; // since it began
};
struct Blinding { // its blows may miss
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
    float MissProbability = 0;
};

struct Heal {
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
    float Value = 0; // hit points a second
};
struct AddAmmo { // on a gun
    Engine::Entity Creator;
    float Time = -1;
    int PerAmmoCount = 0;     // bullets a second
    float CacheAmmoCount = 0; // the part of a bullet that is still to come
};
struct AbsorbDeadBody { // heals near the fallen of its side
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
    float Ratio = 0; // of its hit points, a second and body
};
struct AbsorbZombie { // heals near living zombies of its side, itself among them
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
    float Ratio = 0;
};

// Marks that stay, whatever their time.
struct AntiFlying { // no vehicle flings it away
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
};
struct AntiOnFire { // doesn't burn
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
};
struct MinePrevention { // no mine minds it
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
};
struct PreventMix { // no Mix swallows it
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
};
struct SeriousInjury { // the Witch doesn't heal it
    using Rare = void;
    Engine::Entity Creator;
    float Time = -1;
};

struct ZombieStealth {};         // humans don't see it
struct CustomStealthEndLogic {}; // shows itself again when its own logic says so

// An entity that holds the buffs of a weapon's kind. Whom it hits is told to it and gets copies of them.
struct BuffCreator {};
struct ActingOnEntityBuffer { // its buffer
    Engine::Entity Creator;   // on whose behalf
    Engine::Entity Value;     // whom
};

// One buff takes the place of another of its kind, and then ends for both. So what lies on the ground leaves those
// alone who have theirs for good.
template <class Buff> void GiveForAWhile(Engine::Entity unit, const Buff& buff) {
    const Buff* had = Engine::TryGet<Buff>(unit);
    if (!had || had->Time != -1) Engine::Commands().Add(unit, buff);
}

} // namespace Dusktide
