/*
 * Steers a boss by a clock and three skills. Act goes round from a pause to the announcement of a
 * skill drawn at random and then to the skill itself, all kept in Behavior and StatusTime. At low
 * health Plunder cuts in: while LifePlunder is on her, Act does not match, until she has killed a
 * few zombies and healed. Drains leave bullets and growth leaves brambles, entities of their own
 * that FlyHome and Prick carry on each frame. Damage and healing go out as events.
 */
#include "battle/bosses/Boss.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Act casts a number from 1 to 3 to this enum, so the skills must follow NormalAttack without a
// gap.
enum class LifeControlWitchBehavior { NormalAttack, LifeSiphon, Weak, SavageGrowth };
ENUM_NAMES(LifeControlWitchBehavior, NormalAttack, LifeSiphon, Weak, SavageGrowth)

// Lives on the player's zombies: she drains those around her, slows them for good, and lets brambles grow. When little
// of her is left, she takes the lives of a few at once.
struct LifeControlWitch {
    using Rare = void;
    // She starts with a skill and not with NormalAttack, so the first drain needs only its warning
    // and no pause before it.
    LifeControlWitchBehavior Behavior = LifeControlWitchBehavior::LifeSiphon;
    float StatusTime = 0; // since it began
    float Radius = 7;     // of what she does next; she opens with a long reach
};
REFLECT(LifeControlWitch, Behavior, StatusTime, Radius)

struct LifeControlWitchLogicVariable : UnitLogicVariable<LifeControlWitch> {};
REFLECT_DERIVED(LifeControlWitchLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct LifeControlWitchInitState {
    using Rare = void;
};
struct LifePlunder { // is about to take a few lives
    using Rare = void;
    // Seconds left, counted down in Plunder.
    float Warning;
};
struct LifeSiphonBulletMove { // only to be seen
    Entity WitchEntity;
    float CurrentTime;
};
struct LifeControlWitchBramble {
    float Time;
};

constexpr float WitchReach = 4, PlunderReach = 2, WitchWarning = 1;

// Goes on as long as visit returns true; false ends the whole round. Anybody who is not a zombie
// of the player counts as true and is passed over without stopping it.
template <class Visit> void VisitZombies(Float3 at, float radius, const Visit& visit) {
    QuadrantSystem::VisitNear(at, radius, [&](const QuadrantData& near) {
        return near.TeamId != Constant::PlayerZombieTeamId || visit(near.Entity);
    });
}

void LifeSiphon(Entity witch, Float3 at, float radius, const HPData& own) {
    constexpr float share = 0.25f, most = 0.05f; // with more a crowd that has grown strong could never wear her down
    float drained = 0;
    VisitZombies(at, radius, [&](Entity zombie) {
        const HPData* hp = TryGet<HPData>(zombie);
        const Translation* place = TryGet<Translation>(zombie);
        // Nothing can be taken from this one, but the round must go on to the others.
        if (!hp || !place) return true;
        // A share of the original health, so it stays the same however little the zombie has left.
        const float damage = share * hp->Hp.OriginalValue;
        drained += damage;
        Commands().Append(zombie, DamageEvent{.Attacker = witch, .AttackerPos = at, .Damage = damage});
        SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Witch_lifeSiphon, .Parent = zombie});
        // Not parented, unlike the effect above, since it has to leave the zombie. FlyHome moves
        // and removes it.
        const Entity bullet = SpriteSheetParticleSystem::CreateParticle(
            {.Id = SpriteSheetParticleValue::Witch_bullet, .Position = place->Value, .UseCustomLifeTime = true});
        Commands().Add(bullet, LifeSiphonBulletMove{witch, 0});
        return true;
    });
    // Ten zombies of 100 give 250, but a witch of 2000 gets back no more than 100. Two of them
    // give 50, and she gets it all. With nobody near, the event carries zero.
    Commands().Append(witch, RestoreHpEvent{std::min(drained, most * own.Hp.OriginalValue)});
}

void Weaken(Entity witch, Float3 at, float radius) {
    VisitZombies(at, radius, [&](Entity zombie) {
        Commands().Add(zombie, SlowDown{witch, -1, {0.25f, 0}});
        Commands().Add(zombie, AdjustAttackInterval{witch, -1, {-0.2f, 0}});
        SpriteSheetParticleSystem::CreateParticle(
            {.Id = SpriteSheetParticleValue::Witch_debilitation, .Parent = zombie});
        return true;
    });
}

// The first where her victim stands, the others beside her.
void SavageGrowth(Entity witch, Float3 at, const AttackAction* attack, Random& random) {
    constexpr int brambles = 3;
    constexpr float seconds = 5;
    constexpr Float3 underEverybody{0, 0, 2};
    // She may have no attack going, or her target may have no place. The first bramble then grows
    // near herself, at a random offset.
    const LocalToWorld* target = attack ? TryGet<LocalToWorld>(attack->Target) : nullptr;
    Float3 place = target ? target->Value.Position() : at + Float3{random.Float(), random.Float(), 0};
    for (int i = 0; i < brambles; ++i) {
        const Entity bramble =
            SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Witch_savageGrowth,
                                                       .Position = place + underEverybody,
                                                       .Owner = witch,
                                                       .UseCustomLifeTime = true,
                                                       .LifeTime = seconds});
        Commands().Add(bramble, LifeControlWitchBramble{0});
        // Finds the place for the next round. The second bramble lands 0 to 3 from her along each
        // axis and the third 1 to 3, so the third tends to stand further out.
        const auto least = static_cast<float>(i);
        place = at + Float3{random.Float(least, brambles), random.Float(least, brambles), 0};
    }
}

} // namespace

class LifeControlWitchUnitSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        if (!MapSystem::DataValid || dt <= 0 || AreBossesTalking()) return;
        Enter();
        Plunder(dt);
        Act(dt);
        FlyHome(dt);
        Prick(dt);
    }

    void Enter() {
        ForEach(Without<LifeControlWitchInitState, Dead>, [this](Entity witch, const LifeControlWitch& data) {
            constexpr float plundersFrom = 0.25f;
            Commands().Add(witch, LifeControlWitchInitState{});
            Commands().Add(witch, BossTurn{plundersFrom});
            // HeroSystem then leaves out the shaking, the thunder and its particle for her.
            Commands().Add(witch, Hero{.FallsInLightning = false});
            // Act announces only what it draws itself. The opening drain comes from the defaults
            // of the fields, so it is announced here, with the long reach.
            Announce(witch, "[Boss.Drain]", data.Radius, WitchWarning);
            m_Roars.Add({});
        });
    }

    void Plunder(float dt) {
        ForEach(With<LifeControlWitch>, Without<Dead>,
                [this](Entity witch, DefenseData& defense, const HPData& hp, BossTurn& turn) {
                    constexpr float harder = 1.25f;
                    constexpr Float3 inFront{0, 0, -0.01f};
                    if (!Turns(turn, hp)) return;
                    defense.Value *= harder;
                    Announce(witch, "[Boss.Drain]", PlunderReach, WitchWarning);
                    // From here on Act stands still and the loop below counts the warning down.
                    Commands().Add(witch, LifePlunder{WitchWarning});
                    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Witch_lifePlunder,
                                                               .Position = inFront,
                                                               .Parent = witch,
                                                               .Owner = witch,
                                                               .UseCustomLifeTime = true,
                                                               .LifeTime = 3});
                    m_Roars.Add({.Turns = true});
                });
        ForEach(Without<Dead>, [dt](Entity witch, LifePlunder& plunder, LifeControlWitch& data, const HPData& hp,
                                    const Translation& at) {
            constexpr float healsTo = 0.35f;
            if ((plunder.Warning -= dt) > 0) return;
            Commands().Remove<LifePlunder>(witch);
            Commands().Remove<BossIntent>(witch);
            data = {LifeControlWitchBehavior::NormalAttack, 0, WitchReach}; // what it broke off needs a new warning
            // The visit returns true at 4, 3, 2 and 1 and false at 0, so the fifth zombie is the
            // last. With fewer in reach, all of them are taken.
            int left = 5;
            VisitZombies(at.Value, PlunderReach, [&](Entity zombie) {
                Commands().Append(zombie, DamageEvent{.Attacker = witch,
                                                      .AttackerPos = at.Value,
                                                      .Damage = static_cast<float>(Constant::MaxDamage)});
                return --left > 0;
            });
            // She heals up to 35 percent, not by it: with 240 left of 1000 she gets 110. From 350
            // on there is nothing to add and no event is sent.
            const float heals = hp.Hp.OriginalValue * healsTo - hp.Hp.CurrentValue;
            if (heals > 0) Commands().Append(witch, RestoreHpEvent{heals});
        });
    }

    void Act(float dt) {
        // LifeControlWitchInitState makes sure that Enter has announced the first drain before its
        // time runs. The attack is a pointer because she must act even when she is attacking
        // nobody.
        ForEach(With<LifeControlWitchInitState>, Without<LifePlunder, Dead>,
                [dt](Entity witch, LifeControlWitch& data, const HPData& hp, const Translation& at,
                     const AttackAction* attack, Random& random) {
                    using enum LifeControlWitchBehavior;
                    constexpr float betweenSkills = 4;
                    data.StatusTime += dt;
                    if (data.Behavior == NormalAttack) {
                        // 3 seconds of pause and 1 of warning make up the 4 between two skills.
                        if (data.StatusTime <= betweenSkills - WitchWarning) return;
                        // The upper bound is left out, so 1, 2 or 3 comes up. The clock starts
                        // anew and now measures the warning.
                        data = {static_cast<LifeControlWitchBehavior>(random.Int(1, 4)), 0, WitchReach};
                        if (data.Behavior == LifeSiphon) Announce(witch, "[Boss.Drain]", data.Radius, WitchWarning);
                        if (data.Behavior == Weak) Announce(witch, "[Boss.Weaken]", data.Radius, WitchWarning);
                        // No circle around her here: the brambles get their places only when they
                        // grow.
                        if (data.Behavior == SavageGrowth) Commands().Add(witch, BossIntent{"[Boss.Brambles]"});
                        return;
                    }
                    if (data.StatusTime <= WitchWarning) return;
                    // The namespace is needed, as using enum brings in an enumerator of the same
                    // name that hides the function. SavageGrowth below needs it too.
                    if (data.Behavior == LifeSiphon) Dusktide::LifeSiphon(witch, at.Value, data.Radius, hp);
                    if (data.Behavior == Weak) Weaken(witch, at.Value, data.Radius);
                    if (data.Behavior == SavageGrowth) Dusktide::SavageGrowth(witch, at.Value, attack, random);
                    Commands().Remove<BossIntent>(witch);
                    data = {NormalAttack, 0, WitchReach};
                });
    }

    void FlyHome(float dt) {
        ForEach([dt](Entity entity, LifeSiphonBulletMove& bullet, Translation& at) {
            constexpr float speed = 4, longest = 3;
            const Translation* witch = TryGet<Translation>(bullet.WitchEntity);
            bullet.CurrentTime += dt;
            // Whether she is still there is asked first, because FlyTo needs her place. If she
            // stands still, the flight from the opening reach of 7 takes 7 / 4 = 1.75 seconds,
            // well within the 3.
            if (!witch || bullet.CurrentTime > longest || FlyTo(at.Value, witch->Value, speed * dt))
                DestroyCommands().Destroy(entity);
        });
    }

    void Prick(float dt) {
        ForEach([dt](Entity entity, LifeControlWitchBramble& bramble, const Translation& at) {
            constexpr float reach = 2, betweenPricks = 0.5f, aSecond = 7.15f;
            // The time is moved on and used in one step. A blow that counts for half a second
            // would do 7.15 * 0.5 = 3.575 damage.
            const float damage = aSecond * SecondsOfBlow(bramble.Time += dt, dt, betweenPricks);
            if (damage <= 0) return;
            // The bramble itself is the attacker. The witch is not asked for, so it pricks for as
            // long as it stands, whatever has become of her.
            VisitZombies(at.Value, reach, [&](Entity zombie) {
                Commands().Append(zombie, DamageEvent{.Attacker = entity, .AttackerPos = at.Value, .Damage = damage});
                return true;
            });
        });
    }

    EcsEvent<BossRoarsEvent> m_Roars;
};

} // namespace Dusktide

SYSTEM(Dusktide::LifeControlWitchUnitSystem)
