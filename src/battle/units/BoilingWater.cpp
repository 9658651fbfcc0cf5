/*
 * Lets cooks gather throws over time and spend them on people in reach. An update refills the
 * store, then aims and throws, then flies the gushes and scalds whoever is where they come down. A
 * gush carries its own target and attack, so it still lands when its cook has died meanwhile.
 */
#include "battle/ai/EvaluateSystem.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/MoveSystem.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Boils water on the way and pours it over people: three gushes in a line, which hurt those who stand in a row.
struct BoilingWaterData {
    using Rare = void;
    int AttackRadius = 0;
    float ProduceInterval = 1; // seconds until there is more water
    int BringWaterMaxValue = 1;
    float ClodDown = 1;         // seconds between two throws
    float AtkProportion = 1;    // of a gush, to its own attack
    int CurrentWaterNumber = 0; // throws that it has left

    // Stands still while the store is full, so water used from a full store takes a whole
    // ProduceInterval to come back.
    float CurrentTime = 0; // since there was more water
    float CurrentWaitTime = 0;
    bool IsInClodDownState = false;
};
REFLECT(BoilingWaterData, AttackRadius, ProduceInterval, BringWaterMaxValue, ClodDown, AtkProportion,
        CurrentWaterNumber)

struct BoilingWaterLogicVariable : UnitLogicVariable<BoilingWaterData> {};
REFLECT_DERIVED(BoilingWaterLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct WaterMove { // a gush in the air
    Float3 TargetPos;
    float Speed;
    float Atk;
};

// Takes the first one met who can be hit and isn't behind a wall, not the nearest, and gives null
// if there is nobody. The pointer is to the visited entry itself, not to a copy.
const QuadrantData* FindWhomToScald(Float3 at, int radius) {
    const QuadrantData* found = nullptr;
    QuadrantSystem::VisitNear(at, static_cast<float>(radius), [&](const QuadrantData& near) {
        // The cook counts as one of the player's horde here; his own TeamId isn't asked.
        if (EvaluateSystem::CanHit(Constant::PlayerZombieTeamId, near.Entity) &&
            QuadrantSystem::CanSeeSomeOne(MapSystem::WallGrid, at, near.Pos))
            found = &near;
        return !found;
    });
    return found;
}

// One falls short, one hits, one goes too far.
void Pour(Float3 from, Float3 to, float atk) {
    constexpr Float3 fromThePot{0, 0.5f, -1};
    const Float3 direction = NormalizeSafe(to - from);
    // From X 0 to somebody at 5 the gushes aim at 4, 5 and 6 with speeds of 5, 5.4 and 5.8. The
    // farther ones are faster, so they come down closer together in time.
    for (int i = -1; i <= 1; ++i) {
        const auto place = static_cast<float>(i);
        const Entity gush = SpriteSheetParticleSystem::CreateParticle(
            {.Id = SpriteSheetParticleValue::Soup, .Position = from + fromThePot});
        // Each gush has the whole atk, not a third of it.
        Commands().Add(gush, WaterMove{to + direction * place, 5.4f + 0.4f * place, atk});
    }
}

void Scald(Float3 at, float atk) {
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::SoupSplash, .Position = at});
    // Only the map cell of the landing place is searched; somebody near it but in the next cell
    // stays dry.
    for (const QuadrantData& near :
         QuadrantSystem::EntityNativeMultiHashMap[QuadrantSystem::GetStandardPosHashMapKey(at)]) {
        if (near.TeamId == Constant::PlayerZombieTeamId || !Has<UnitData>(near.Entity)) continue;
        // The return after the first hit means that one gush hurts one unit at most.
        return Commands().Append(near.Entity, DamageEvent{.AttackerPos = at, .Damage = atk});
    }
}

} // namespace

class BoilingWaterSystem final : public System {
    void OnUpdate() override {
        // Without a valid map everything waits, even gushes in the air.
        if (!MapSystem::DataValid) return;
        const float dt = TimeSystem::DeltaTime();
        ForEach(Without<Dead>, [dt](BoilingWaterData& water) {
            if (water.CurrentWaterNumber >= water.BringWaterMaxValue) return;
            water.CurrentTime += dt;
            if (water.CurrentTime < water.ProduceInterval) return;
            water.CurrentTime = 0;
            ++water.CurrentWaterNumber;
        });
        ForEach(Without<Dead, Dizziness>, [dt](Entity cook, BoilingWaterData& water, Scale& scale,
                                               const AttackData& attack, const Translation& at) {
            // An empty store holds up the wait as well. With one throw in store, a ProduceInterval
            // of 3 and a ClodDown of 1, the next throw comes about 4 seconds after the last.
            if (water.CurrentWaterNumber <= 0) return;
            if (water.IsInClodDownState) {
                water.CurrentWaitTime += dt;
                if (water.CurrentWaitTime < water.ClodDown) return;
                water.CurrentWaitTime = 0;
                water.IsInClodDownState = false;
                // The end of the wait uses up this update; he aims again in the next one.
                return;
            }
            const QuadrantData* target = FindWhomToScald(at.Value, water.AttackRadius);
            // Nobody in reach costs neither water nor a wait.
            if (!target) return;
            --water.CurrentWaterNumber;
            water.IsInClodDownState = true;
            MoveSystem::ComputeLookAt(scale.Value, target->Pos, at.Value);
            // An earlier request of this frame keeps its animation, but the water is poured all
            // the same.
            SpriteSheetAnimationSystem::PlayAnimRequests.TryAdd(cook, {static_cast<int>(UnitAnimType::Attack), 1});
            Pour(at.Value, target->Pos, water.AtkProportion * static_cast<float>(attack.Atk()));
        });
        ForEach([dt](Entity gush, const WaterMove& move, Translation& at) {
            if (!FlyTo(at.Value, move.TargetPos, move.Speed * dt)) return;
            DestroyCommands().Destroy(gush);
            Scald(move.TargetPos, move.Atk);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::BoilingWaterSystem)
