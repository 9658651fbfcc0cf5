/*
 * Gives the eyes and mouths their attacks. An organ keeps its own timers, while bullets and spore
 * waves are separate entities that fly on even if the organ falls asleep. The laser passes through
 * a component on the eye: Aim adds it, Burn charges, fires and removes it. Spores pass through a
 * mark on the zombie: Drift heals him and sets it, Choke wounds him later and takes it away.
 */
#include "battle/bosses/Mother.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/combat/Forces.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {
namespace {

struct OrganEyeNormalAttackMove { // a bullet
    Entity AttackEntity;
    float CurrentTime;
};
// A shot under way. As long as the eye carries it, Aim passes the eye by.
struct OrganEyeLaserAttacking {
    using Rare = void;
    // Fixed when the eye takes aim, so a victim who moves while it charges can escape the beam.
    Float3 Direction;
    float CurrentStorageTime = 0; // it gathers light, then it burns
    bool IsFinishStorage = false;
};
struct OrganMouthWaveMove {
    Float3 Direction;
    float CurrentTime;
};
// Carries the time since the spores were breathed, and keeps a zombie from being healed again
// until they have done their harm.
struct NormalMouthDamage { // has breathed spores
    using Rare = void;
    float CurrentWaitTime;
};

Entity Launch(SpriteSheetParticleValue picture, Float3 from) {
    return SpriteSheetParticleSystem::CreateParticle({.Id = picture, .Position = from, .UseCustomLifeTime = true});
}

// The share is taken of the original hit points, not of those left. A victim without HPData still
// gets the event, with a damage of zero.
void Wound(Entity victim, Entity attacker, Float3 from, float shareOfHp) {
    const HPData* hp = TryGet<HPData>(victim);
    const float damage = hp ? shareOfHp * hp->Hp.OriginalValue : 0;
    Commands().Append(victim, DamageEvent{.Attacker = attacker, .AttackerPos = from, .Damage = damage});
}

} // namespace

// Her eyes shoot, burn, and silence the player. Her mouths blow spores that heal at first.
class MotherSenseSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        if (!IsMotherAwake(dt)) return;
        Shoot(dt);
        FlyBullets(dt);
        Aim(dt);
        Burn(dt);
        Seal(dt);
        CloseEyes();
        Blow(dt);
        Drift(dt);
        Choke(dt);
    }

    void Shoot(float dt) {
        ForEach(Without<DestroyTag, SproutGoToSleep>, [dt](OrganEyeNormalAttack& attack, const Translation& at) {
            constexpr float coolDown = 5, reach = 5;
            // The wait starts over even when no zombie is in reach, so the eye looks again only
            // five seconds later.
            if (!IsDue(attack.CurrentTime, dt, coolDown)) return;
            if (const auto victim = FindZombie(at.Value, reach))
                Commands().Add(Launch(SpriteSheetParticleValue::MotherEye_laserBullet, at.Value),
                               OrganEyeNormalAttackMove{victim->Entity, 0});
        });
    }

    void FlyBullets(float dt) {
        ForEach([dt](Entity entity, OrganEyeNormalAttackMove& bullet, Translation& at) {
            constexpr float speed = 4, longest = 3;
            // Asked anew in every frame, so the bullet follows its victim. If the victim has lost
            // its place in the world, the bullet ends without a wound.
            const Translation* victim = TryGet<Translation>(bullet.AttackEntity);
            bullet.CurrentTime += dt;
            if (victim && bullet.CurrentTime < longest) {
                // Until it arrives, the bullet leaves here and lives on. Four hits of 0.25 take as
                // much as a victim's original hit points.
                if (!FlyTo(at.Value, victim->Value, speed * dt)) return;
                Wound(bullet.AttackEntity, entity, at.Value, 0.25f);
            }
            // Reached after a hit, without a victim, or after 3 seconds. At a speed of 4 that is a
            // path of 12, more than twice the reach of 5 at which it was fired.
            DestroyCommands().Destroy(entity);
        });
    }

    // The first time it takes a while; from then on whoever comes near is aimed at.
    void Aim(float dt) {
        ForEach(Without<DestroyTag, SproutGoToSleep, OrganEyeLaserAttacking>,
                [dt](Entity eye, OrganEyeLaserAttack& attack, const Translation& at) {
                    constexpr float firstWait = 8, reach = 3;
                    // Not IsDue, because this timer is never set back: after the first 8 seconds
                    // the eye stays ready, and only a shot under way holds it up.
                    attack.CurrentTime += dt;
                    if (attack.CurrentTime < firstWait) return;
                    const auto victim = FindZombie(at.Value, reach);
                    if (!victim) return;
                    const Float2 way = victim->Pos.Xy() - at.Value.Xy();
                    const Float3 direction = NormalizeSafe(Float3{way.X, way.Y, 0});
                    Commands().Add(eye, OrganEyeLaserAttacking{direction});
                    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::MotherEye_accumulate,
                                                               .Parent = eye,
                                                               .UseCustomLifeTime = true,
                                                               .LifeTime = 2});
                });
    }

    void Burn(float dt) {
        ForEach(Without<DestroyTag, SproutGoToSleep>, [dt](Entity eye, OrganEyeLaserAttacking& laser,
                                                           const Translation& at) {
            constexpr float phase = 0.5f;
            constexpr int reach = 3;
            // One timer serves both phases. IsDue sets it back after half a second of charging,
            // and it then measures half a second of burning.
            const bool isOver = IsDue(laser.CurrentStorageTime, dt, phase);
            if (!laser.IsFinishStorage) {
                laser.IsFinishStorage = isOver;
                // In this frame the beam only appears; the damage begins with the next one.
                if (isOver) ShowBeam(eye, laser.Direction, phase);
                return;
            }
            if (isOver) return Commands().Remove<OrganEyeLaserAttacking>(eye);
            // Strikes at three points, 1, 2 and 3 away from the eye, and does so in every frame of
            // the burning phase. Whoever steps into the beam late is hit as well.
            for (int far = 1; far <= reach; ++far) {
                const Float3 place = at.Value + laser.Direction * static_cast<float>(far);
                const int key = QuadrantSystem::GetStandardPosHashMapKey(place);
                for (const QuadrantData& near : QuadrantSystem::EntityNativeMultiHashMap[key])
                    if (near.TeamId == Constant::PlayerZombieTeamId)
                        Commands().Append(near.Entity, DamageEvent{.Attacker = eye,
                                                                   .AttackerPos = at.Value,
                                                                   .Damage = static_cast<float>(Constant::MaxDamage)});
            }
        });
    }

    // Gets the length of the burning phase, so that the picture is gone when the damage ends. It
    // is turned from pointing up to the direction of the shot.
    static void ShowBeam(Entity eye, Float3 direction, float seconds) {
        const Entity beam = SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::MotherEye_laser,
                                                                       .Position = {0, 1, -1},
                                                                       .Parent = eye,
                                                                       .UseCustomLifeTime = true,
                                                                       .LifeTime = seconds});
        Commands().Add(beam, Rotation{Quaternion::FromUpTo(direction.Xy())});
    }

    void Seal(float dt) {
        ForEach(Without<DestroyTag, SproutGoToSleep>, [dt, this](Entity eye, OrganEyeSeal& seal, Random& random) {
            constexpr float coolDown = 16, seconds = 7;
            if (!IsDue(seal.CurrentTime, dt, coolDown)) return;
            // Heads closes two slots, tails one skill, never both at once. With 7 seconds out of
            // every 16, a single eye leaves the player 9 seconds free.
            const bool isForUnits = random.Coin();
            m_Seals.Add({.Slots = isForUnits ? 2 : 0, .Skills = isForUnits ? 0 : 1, .Seconds = seconds});
            SpriteSheetParticleSystem::CreateParticle(
                {.Id = SpriteSheetParticleValue::MotherEye_banned, .Position = {0, -0.5f, -1}, .Parent = eye});
        });
    }

    void CloseEyes() {
        ForEach(With<OrganEyeData>, Without<DestroyTag, SproutGoToSleep>, [](Entity eye, const SproutData& sprout) {
            // A parent without a Translation counts as gone, and the eye breaks with it. Sleeping
            // eyes are left out of this until they wake.
            if (!Has<Translation>(sprout.ParentOrganEntity)) Commands().Add(eye, DestroyTag{});
        });
    }

    void Blow(float dt) {
        ForEach(Without<DestroyTag, SproutGoToSleep>, [dt](OrganMouthData& mouth, const Translation& at) {
            constexpr float coolDown = 15, reach = 7;
            // As with the bullets, the wait is used up even if nobody is near.
            if (!IsDue(mouth.CurrentWaitTime, dt, coolDown)) return;
            const auto victim = FindZombie(at.Value, reach);
            if (!victim) return;
            const Float2 way = victim->Pos.Xy() - at.Value.Xy();
            // Only the direction is kept, not the victim: unlike a bullet, the wave goes straight
            // on and can be avoided.
            Commands().Add(Launch(SpriteSheetParticleValue::MotherMouth_sporeWind, at.Value),
                           OrganMouthWaveMove{NormalizeSafe(Float3{way.X, way.Y, 0}), 0});
        });
    }

    void Drift(float dt) {
        ForEach([dt](Entity wave, OrganMouthWaveMove& wind, Translation& at) {
            constexpr float speed = 3, longest = 3, push = 0.3f;
            wind.CurrentTime += dt;
            // A wave without a direction would hang in one place, so it is removed at once.
            // Otherwise it covers 9 in its 3 seconds, a little more than the 7 at which the mouth
            // looks for a victim.
            if (wind.CurrentTime >= longest || wind.Direction == Float3{}) return DestroyCommands().Destroy(wave);
            at.Value += wind.Direction * (speed * dt);
            const int key = QuadrantSystem::GetStandardPosHashMapKey(at.Value);
            for (const QuadrantData& near : QuadrantSystem::EntityNativeMultiHashMap[key]) {
                const HPData* hp = TryGet<HPData>(near.Entity);
                // A wave touches the same zombie for many frames. The mark set below lets him be
                // pushed and healed by the first touch only.
                if (near.TeamId != Constant::PlayerZombieTeamId || !hp || Has<NormalMouthDamage>(near.Entity)) continue;
                Commands().Append(near.Entity, ForceBuffer{push, NormalizeSafe(near.Pos - at.Value)});
                // Offers as much as his original hit points, so even one who is almost dead is
                // helped at first.
                Commands().Append(near.Entity, RestoreHpEvent{hp->Hp.OriginalValue});
                Commands().Add(near.Entity, NormalMouthDamage{0});
            }
        });
    }

    void Choke(float dt) {
        ForEach(Without<Dead>, [dt](Entity zombie, NormalMouthDamage& spores, const Translation& at) {
            constexpr float incubation = 5;
            if (!IsDue(spores.CurrentWaitTime, dt, incubation)) return;
            // He counts as his own attacker. Of 200 original hit points this takes 150: a zombie
            // who is still full keeps 50, one with 150 or fewer has none left.
            Wound(zombie, zombie, at.Value, 0.75f);
            // From here on he can breathe spores, and be healed, again.
            Commands().Remove<NormalMouthDamage>(zombie);
        });
    }

    EcsEvent<SealControls> m_Seals;
};

} // namespace Dusktide

SYSTEM(Dusktide::MotherSenseSystem)
