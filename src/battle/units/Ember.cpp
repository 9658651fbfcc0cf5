/*
 * Gives a unit one way of burning and carries it out on each update. DrawEmberStyle picks the way
 * once and records it as a state component, and that component decides which later pass finds the
 * unit: StrikeWithFire for its blows, WalkInFire for its steps, or the explosion once it is Dead.
 * Burning patches are entities of their own, with team, strength and lifetime copied in, so they
 * need nothing more from the unit that laid them.
 */
#include "battle/ai/EvaluateSystem.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/combat/Forces.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Burns in one of three ways, drawn by their weights: its blows set on fire, or its steps do, or it explodes in the
// end.
struct EmberData {
    using Rare = void;
    // Shares of one draw, not percentages: 1, 1, 1 gives a third to each way, and a weight of 0
    // rules its way out.
    int FireKnifeWeight = 1, FireRoadWeight = 1, FireBombWeight = 1;

    float UseFireKnifeProbability = 0;
    float FireKnifeAtk = 0;      // these three are multiples of its own attack
    float FireKnifeLifeTime = 0; // seconds

    float FireRoadAtk = 0;
    float FireRoadLifeTime = 0; // seconds
    float LowSpeedValue = 0;

    float FireBombRadius = 0;
    float ForceValue = 0; // of the push, in the middle
    float FireBombAtk = 0;
};
REFLECT(EmberData, FireKnifeWeight, FireRoadWeight, FireBombWeight, UseFireKnifeProbability, FireKnifeAtk,
        FireKnifeLifeTime, FireRoadAtk, FireRoadLifeTime, LowSpeedValue, FireBombRadius, ForceValue, FireBombAtk)

struct EmberLogicVariable : UnitLogicVariable<EmberData> {};
REFLECT_DERIVED(EmberLogicVariable, UnitLogicVariableBase, Value)

namespace {

// its way has been drawn
struct EmberInitState {
    using Rare = void;
};
struct FireKnifeState {
    using Rare = void;
};
struct FireRoadState {
    using Rare = void;
    // Its first value doesn't matter: the distance still to go starts at 0, so the first update
    // lays a patch wherever the unit stands.
    Float3 LastUnitPos;
    float NextParticleDistance = 0; // until the next patch
};
struct FireBombState {
    using Rare = void;
};

struct FireRoad { // a burning patch behind it
    float LowSpeedValue;
    float Atk;
};

constexpr float EmberBurnInterval = 0.5f;

// The weights are stacked into bounds. With 1, 1, 1 these are 1, 2 and 3, so a draw of 0 means
// knife, 1 road and 2 bomb.
void DrawEmberStyle(Entity ember, const EmberData& data, Random& random) {
    const int knife = data.FireKnifeWeight, road = knife + data.FireRoadWeight, all = road + data.FireBombWeight;
    const int drawn = random.Int(0, all);
    // Added whatever the draw brings, even if all weights are 0 and no way fits. Without it the
    // unit would draw again on the next update and could gather several ways.
    Commands().Add(ember, EmberInitState{});
    if (drawn < knife)
        Commands().Add(ember, FireKnifeState{});
    else if (drawn < road)
        Commands().Add(ember, FireRoadState{});
    else if (drawn < all)
        Commands().Add(ember, FireBombState{});
}

// The strength is worked out here and kept in the patch: a FireRoadAtk of 0.2 and an attack of 50
// give 10. Patch and flame are created separately and must get the same lifetime, or one would
// outlast the other.
void LayFire(Float3 at, TeamId team, const EmberData& data, float atk) {
    constexpr Float3 onTheGround{0, 0, 0.5f};
    Commands().Create(Translation{at}, LocalToWorld{}, FireRoad{data.LowSpeedValue, data.FireRoadAtk * atk}, team,
                      SetDestroy{data.FireRoadLifeTime});
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::FlamePath,
                                               .Position = at + onTheGround,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = data.FireRoadLifeTime});
}

void BlowUp(Float3 at, TeamId team, const EmberData& data, float atk) {
    constexpr Float3 inFront{0, 0, -0.5f};
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Boming2, .Position = at + inFront});
    QuadrantSystem::VisitNear(at, data.FireBombRadius, [&](const QuadrantData& near) {
        if (!EvaluateSystem::IsAgainst(near.TeamId, team.Value)) return;
        const Float3 away = near.Pos - at;
        // The push fades with flat distance, measured against the radius rounded up. With a radius
        // of 2.5 the divisor is 3: half the force is left at 1.5, and a sixth at the very edge.
        const float push = data.ForceValue * (1 - Length(away.Xy()) / std::ceil(data.FireBombRadius));
        Commands().Append(near.Entity, DamageEvent{.AttackerPos = at, .Damage = data.FireBombAtk * atk});
        Commands().Append(near.Entity, ForceBuffer{push, NormalizeSafe(away)});
    });
}

} // namespace

class EmberSystem final : public System {
    void OnUpdate() override {
        ForEach(Without<Dead, EmberInitState>,
                [](Entity ember, const EmberData& data, Random& random) { DrawEmberStyle(ember, data, random); });
        StrikeWithFire();
        WalkInFire();
        ForEach(With<Dead, FireBombState>, [](Entity ember, const EmberData& data, const AttackData& attack,
                                              const TeamId& team, const Translation& at) {
            // The dead unit may still be there on the next update; without this it would explode
            // again.
            Commands().Remove<FireBombState>(ember);
            BlowUp(at.Value, team, data, static_cast<float>(attack.Atk()));
        });
    }

    void StrikeWithFire() {
        ForEach(With<FireKnifeState>, Without<Dead>,
                [](Entity ember, const EmberData& data, const AttackAction& action, const AttackData& attack,
                   Random& random) {
                    if (!action.IsAttack || !Has<UnitData>(action.Target)) return;
                    // The draw comes after the checks above, so it is made just for real blows at
                    // a unit. At 0.25 about one blow in four sets fire.
                    if (random.Float() > data.UseFireKnifeProbability) return;
                    const float atk = data.FireKnifeAtk * static_cast<float>(attack.Atk());
                    Commands().Add(action.Target, OnFire{ember, data.FireKnifeLifeTime, atk, EmberBurnInterval});
                });
    }

    // Whoever steps into a patch burns and limps for a second longer.
    void WalkInFire() {
        constexpr float radius = 0.5f, afterglow = 1;
        ForEach(Without<Dead>, [](FireRoadState& road, const EmberData& data, const AttackData& attack,
                                  const TeamId& team, const Translation& at) {
            // Counts down the ground covered. At 0.3 an update, 1 falls to 0.7, 0.4, 0.1 and -0.2,
            // so the fourth step lays a patch. The count then restarts at 1 and the 0.2 too many
            // is dropped; a long leap lays a single patch.
            road.NextParticleDistance -= Distance(at.Value.Xy(), road.LastUnitPos.Xy());
            road.LastUnitPos = at.Value;
            if (road.NextParticleDistance > 0) return;
            road.NextParticleDistance = 1;
            LayFire(at.Value, team, data, static_cast<float>(attack.Atk()));
        });
        // Runs over the patches whether or not their ember still lives. The buffs are added on
        // each update that finds somebody near, so nobody has to keep track of who enters or
        // leaves.
        ForEach([](Entity patch, const FireRoad& fire, const TeamId& team, const Translation& at) {
            QuadrantSystem::VisitNear(at.Value, radius, [&](const QuadrantData& near) {
                // A plain comparison, unlike IsAgainst in BlowUp: whoever belongs to another team
                // burns.
                if (near.TeamId == team.Value) return;
                Commands().Add(near.Entity, OnFire{patch, afterglow, fire.Atk, EmberBurnInterval});
                Commands().Add(near.Entity, SlowDown{patch, afterglow, {fire.LowSpeedValue, 0}});
            });
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::EmberSystem)
