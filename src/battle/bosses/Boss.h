#pragma once

#include "engine/core/Math.h"
#include "engine/core/Signal.h"
#include "engine/ecs/Entity.h"
#include "engine/reflect/Reflect.h"

#include <string>

namespace Dusktide {

using namespace Engine;

struct HPData;
struct QuadrantData;

// What bosses share. docs/units.md tells how one is made.

struct Hero { // a boss: his life is shown on the screen alone, he never calls for help, and he lies where he fell
    using Rare = void;
    bool FallsInLightning = true;
};
struct BossTurn { // his fight has a second half
    using Rare = void;
    float HpShare;         // at which it begins
    bool HasBegun = false; // and goes on, however much he heals
    float EntersWith = 1;  // the share that he never has more than: his bar is full then
};
struct BossResistance { // has to be worn down before he can be hurt
    using Rare = void;
    float Left; // of 1
};
struct BossIntent { // what he is about to do, or does: a word beside his name
    using Rare = void;
    const char* Name;
};

// Where the charges of the Knight Thug end. Nothing else ends them, so each arena of his is built around these.
inline constexpr Float3 BrutalChargePoints[] = {
    {-6.56f, -7.65f, 0}, {-6.56f, -16.29f, 0}, {8.93f, -20.89f, 0}, {10.74f, -8.33f, 0}};

// How far a skill of his is: ready, in use, or cooling down.
struct BossSkillData {
    float ColdDown = 10;
    bool IsCanUse = false;

    float CurrentWaitTime = 0;
    bool IsUsingState = false;

    void AddWaitTime(float seconds) {
        CurrentWaitTime += seconds;
        if (CurrentWaitTime < ColdDown) return;
        CurrentWaitTime = 0;
        IsCanUse = true;
    }
    void CoolDown(float seconds) {
        if (!IsCanUse && !IsUsingState) AddWaitTime(seconds);
    }
    bool Begin() {
        if (!IsCanUse) return false;
        IsCanUse = false;
        return IsUsingState = true;
    }
};
REFLECT(BossSkillData, ColdDown, IsCanUse)

inline constexpr float BossWarning = 1; // seconds between what a boss shows and what he does

// Bosses begin when the talking is over.
bool AreBossesTalking();

// What follows happens around him, wherever he goes: a word beside his name and a red circle that moves with him,
// as long as it may hurt.
void Announce(Entity boss, const char* intent, float radius, float seconds);

// What follows is meant for him: the circle is small, and goes where he goes.
void MarkVictim(Entity victim, Entity boss, float seconds);

// For bosses who strike in between their ordinary attacks. They make up their minds a second before, so that the ground
// and their plate can tell. True while he still attacks as usual.
template <class Boss, class MakeUpHisMind>
bool AttacksAsUsual(Boss& boss, float dt, const MakeUpHisMind& makeUpHisMind) {
    constexpr float seconds = 5;
    if (dt <= 0 || boss.StatusTime <= seconds - BossWarning) return true;
    if (boss.Warning == 0) boss.Next = makeUpHisMind();
    boss.Warning += dt;
    if (boss.Warning <= BossWarning) return true;
    boss.Behavior = boss.Next;
    boss.LogicStatus = {};
    boss.StatusTime = boss.Warning = 0;
    return false;
}

// Tells once when he has lost so much.
bool Turns(BossTurn& turn, const HPData& hp);

// The nearest whom a boss can mean: one of the player's, for the Mother is on nobody's side. Who burrows will come up.
const QuadrantData* FindZombie(Float3 at, float reach);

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
