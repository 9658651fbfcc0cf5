/*
 * Roots each bramble once, then lets it lash at those near it at a fixed interval. Rooting stuns
 * it and leaves a BrambleInitState, which the second pass asks for. That pass keeps the time,
 * picks whom it can hit and see, and gives them damage, a slowdown and an effect.
 */
#include "battle/ai/EvaluateSystem.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Stands where it was summoned and lashes out at everybody who comes near.
struct BrambleData {
    using Rare = void;
    int DamageRadius = 0;
    float DamageInterval = 1; // seconds
    int MostAtkNumber = 1;    // whom one lash hits
    float SlowDownPercentage = 0;
    float SlowDownContinueTime = 0;

    float CurrentWaitAtkTime = 0; // since the last lash
};
REFLECT(BrambleData, DamageRadius, DamageInterval, MostAtkNumber, SlowDownPercentage, SlowDownContinueTime)

struct BrambleLogicVariable : UnitLogicVariable<BrambleData> {};
REFLECT_DERIVED(BrambleLogicVariable, UnitLogicVariableBase, Value)

namespace {

// it has taken root
struct BrambleInitState {
    using Rare = void;
};

// Everybody hit takes the full attack: with 20 and three victims, that is 20 each and no share.
void Lash(Entity victim, Entity bramble, const BrambleData& data, int atk) {
    Commands().Append(victim, DamageEvent{.Damage = static_cast<float>(atk)});
    Commands().Add(victim, SlowDown{bramble, data.SlowDownContinueTime, {data.SlowDownPercentage, 0}});
    SpriteSheetParticleSystem::CreateParticle(
        {.Id = SpriteSheetParticleValue::BrambleAtk, .Position = {0, 0, -1}, .Parent = victim});
}

} // namespace

class BrambleSystem final : public System {
    void OnUpdate() override {
        // Rooting waits for the map too, and so does the time between lashes.
        if (!MapSystem::DataValid) return;
        const float dt = TimeSystem::DeltaTime();

        // The stun keeps it from walking and from fighting as others do.
        ForEach(Without<BrambleInitState>, [](Entity bramble, AttackData& attack, const BrambleData& data) {
            // Copied only once, so a later change of DamageRadius would reach the lash but not
            // this distance.
            attack.BasicAttackDistance = static_cast<float>(data.DamageRadius);
            // Keeps the bramble out of this pass from now on, or it would be stunned anew in every
            // update.
            Commands().Add(bramble, BrambleInitState{});
            Commands().Add(bramble, Dizziness{-1, bramble});
        });

        // Dizziness mustn't be excluded here as it is for other fighters: the bramble bears it
        // from its rooting on and would never lash.
        ForEach(With<BrambleInitState>, Without<Dead>,
                [dt](Entity bramble, BrambleData& data, const AttackData& attack, const TeamId& team,
                     const Translation& at) {
                    data.CurrentWaitAtkTime += dt;
                    if (data.CurrentWaitAtkTime < data.DamageInterval) return;
                    // Starts again even if nobody is near, so a newcomer may wait up to a whole
                    // interval. What went beyond it is lost: after 1.03 of 1 second, the 0.03
                    // doesn't count for the next lash.
                    data.CurrentWaitAtkTime = 0;

                    int hits = 0;
                    QuadrantSystem::VisitNear(
                        at.Value, static_cast<float>(data.DamageRadius), [&](const QuadrantData& near) {
                            if (EvaluateSystem::CanHit(team.Value, near.Entity) &&
                                QuadrantSystem::CanSeeSomeOne(MapSystem::WallGrid, at.Value, near.Pos)) {
                                Lash(near.Entity, bramble, data, attack.Atk());
                                ++hits;
                            }
                            // With a MostAtkNumber of 2 the second hit ends the visit. Those out
                            // of sight don't use up a hit.
                            return hits < data.MostAtkNumber;
                        });
                    constexpr PlayAnim lash{static_cast<int>(UnitAnimType::Attack), 1};
                    // A lash that meets nobody isn't shown.
                    if (hits) SpriteSheetAnimationSystem::PlayAnimRequests.TryAdd(bramble, lash);
                });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::BrambleSystem)
