/*
 * Keeps a witch close to zombies that fight, and heals the badly hurt with bottles.
 * WitchUnitSystem disarms her and points her ProtectEvaluate at a fighter. WitchSystem runs a
 * chain over three components: DedicationData pays for a bottle, BloodBottleMove carries it to a
 * fixed point, and RestoreHpRange heals around that point until its time is up. The two systems
 * share no state and meet just in a unit that has both Witch and DedicationData.
 * ShareOfBloodInRangeZombie stands apart from both and works at once when called.
 */
#include "battle/ai/ProtectEvaluate.h"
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
#include "battle/units/UnitSkills.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// never attacks
struct Witch {
    using Rare = void;
};
REFLECT(Witch)

// Pays with her own blood for a bottle that mends everybody where it breaks.
struct DedicationData {
    using Rare = void;
    float ColdDown = 1; // seconds between two bottles
    // Bottles that are left. At 0 none is thrown, so a unit whose row leaves this out does not
    // heal.
    int BloodBottleNumber = 0;

    // Not reflected: it starts at 0, and so the first bottle has to wait a full ColdDown as well.
    float GameTimer = 0; // since the last bottle
};
REFLECT(DedicationData, ColdDown, BloodBottleNumber)

struct WitchLogicVariable : UnitLogicVariable<Witch> {};
REFLECT_DERIVED(WitchLogicVariable, UnitLogicVariableBase, Value)
struct DedicationLogicVariable : UnitLogicVariable<DedicationData> {};
REFLECT_DERIVED(DedicationLogicVariable, UnitLogicVariableBase, Value)

namespace {

// she has laid down her arms
struct WitchState {
    using Rare = void;
};
struct BloodBottleMove {
    float Speed;
    Float3 TargetPos;
};
struct RestoreHpRange { // a pool
    float ContinueTime;
    // Where it heals. The entity's own position will not do, as that one is shifted to suit the
    // picture.
    Float3 Middle;
};

// Where they fight, she is needed.
bool IsAtWork(Entity zombie) { return Has<AttackAction>(zombie) && !Has<Dead>(zombie); }

// Takes the first fighter that the visit comes upon and then ends it by returning false; distances
// are not compared. Gives an empty entity when nobody fights within reach.
Entity FindFighter(Float3 at) {
    constexpr float farthest = 30;
    Entity found;
    QuadrantSystem::VisitNear(at, farthest, [&](const QuadrantData& near) {
        if (near.TeamId == Constant::PlayerZombieTeamId && IsAtWork(near.Entity)) found = near.Entity;
        return !found;
    });
    return found;
}

constexpr float DedicationReach = 5; // of her eyes and of a pool
constexpr float PoolSeconds = 1.5f, PoolHeals = 50;

bool IsZombie(const QuadrantData& near) { return near.TeamId == Constant::PlayerZombieTeamId; }

// Badly hurt means 30% or less: of 200 hit points, 60 still counts and 61 does not. The witch
// skips herself here, though a pool heals her too if she stands in it. The result points at the
// quadrant's own data, so use it at once and do not keep it; it is null when nobody qualifies.
const QuadrantData* FindBadlyHurt(Entity witch, Float3 at) {
    constexpr float badly = 0.3f;
    const QuadrantData* found = nullptr;
    QuadrantSystem::VisitNear(at, DedicationReach, [&](const QuadrantData& near) {
        const HPData* hp = TryGet<HPData>(near.Entity);
        if (hp && IsZombie(near) && near.Entity != witch && hp->Hp.CurrentValue <= badly * hp->Hp.OriginalValue)
            found = &near;
        return !found;
    });
    return found;
}

void ThrowBottle(Entity witch, Float3 from, Float3 to) {
    using enum SpriteSheetParticleValue;
    SpriteSheetParticleSystem::CreateParticle({.Id = Burning, .Position = {0, 0, -0.01f}, .Parent = witch});
    const Entity bottle = SpriteSheetParticleSystem::CreateParticle({.Id = WitchPotion, .Position = from});
    // The target is a copied point, not an entity: if the hurt one walks on, the bottle still goes
    // to the old place.
    Commands().Add(bottle, BloodBottleMove{10, to});
    SpriteSheetAnimationSystem::PlayAnimRequests.TryAdd(witch, {static_cast<int>(UnitAnimType::Attack), 1});
}

} // namespace

// Works in two passes, since the average is known only after everybody is counted: 100, 50 and 30
// hit points become 60 each. The pointers stay good because nothing is added or removed between
// the passes. Who stands exactly at `radius` is left out. With nobody in range the second loop
// does not run, so there is no division by zero.
void ShareOfBloodInRangeZombie(float x, float y, float radius) {
    if (!MapSystem::DataValid) return;
    std::vector<HPData*> sharers;
    float sum = 0;
    World::Current().ForEachInOrder(
        With<UnitData, AttackData>, Without<Dead, SeriousInjury>,
        [&](HPData& hp, const TeamId& team, const Translation& at) {
            if (team.Value != Constant::PlayerZombieTeamId || DistanceSq(at.Value.Xy(), {x, y}) >= radius * radius)
                return;
            sharers.push_back(&hp);
            sum += hp.Hp.CurrentValue;
        });
    for (HPData* hp : sharers) hp->Hp.CurrentValue = sum / static_cast<float>(sharers.size());
}

class WitchUnitSystem final : public System {
    void OnUpdate() override {
        // WitchState marks her as done, so this happens once for a witch. It comes before the
        // check of the map, because disarming her needs no map.
        ForEach(With<Witch>, Without<WitchState>, [](Entity witch) {
            Commands().Remove<AttackEvaluate>(witch);
            Commands().Add(witch, WitchState{});
        });
        if (!MapSystem::DataValid) return;
        ForEach(With<WitchState>, Without<Dead>,
                [](ProtectEvaluate& follow, const Translation& at, ProtectAction* walk) {
                    constexpr float overIdling = 0.5f, distance = 3;
                    // She stays with her fighter while he is at work, rather than change between
                    // several. If nobody else fights either, she keeps the old target.
                    if (IsAtWork(follow.Target)) return;
                    const Entity fighter = FindFighter(at.Value);
                    if (!fighter) return;
                    follow = {overIdling, fighter, overIdling, distance};
                    // An action under way has its own copy of the target, so it must be renewed
                    // along with the evaluate. It is null while she is not walking after anybody.
                    if (walk) *walk = follow.GetAction();
                });
    }
};

class WitchSystem final : public System {
    void OnUpdate() override {
        if (!MapSystem::DataValid) return;
        const float dt = TimeSystem::DeltaTime();
        LookAfterTheHurt(dt);
        FlyBottles(dt);
        Heal(dt);
    }

    void LookAfterTheHurt(float dt) {
        ForEach(Without<Dead, Dizziness>,
                [dt](Entity witch, HPData& hp, DedicationData& data, Scale& scale, const Translation& at) {
                    constexpr float price = 0.4f;
                    data.GameTimer += dt;
                    if (data.GameTimer < data.ColdDown || data.BloodBottleNumber <= 0) return;
                    // Reset before the search, so she looks around once per ColdDown, whether or
                    // not she finds somebody. A search in vain costs neither blood nor a bottle.
                    data.GameTimer = 0;
                    const QuadrantData* hurt = FindBadlyHurt(witch, at.Value);
                    if (!hurt) return;
                    --data.BloodBottleNumber;
                    // The price is 40% of her full hit points, not of what is left: with 500 at
                    // full, 350 becomes 150, and 120 becomes 0 instead of going below.
                    hp.Hp.CurrentValue = std::max(hp.Hp.CurrentValue - price * hp.Hp.OriginalValue, 0.0f);
                    MoveSystem::ComputeLookAt(scale.Value, hurt->Pos, at.Value);
                    ThrowBottle(witch, at.Value, hurt->Pos);
                });
    }

    // It breaks where its target was.
    void FlyBottles(float dt) {
        ForEach([dt](Entity entity, const BloodBottleMove& bottle, Translation& at) {
            if (!FlyTo(at.Value, bottle.TargetPos, bottle.Speed * dt)) return;
            DestroyCommands().Destroy(entity);
            constexpr Float3 onTheGround{0, -1.8f, 2}; // the picture's middle lies that much higher
            const Entity pool = SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::WitchSmoke,
                                                                           .Position = at.Value + onTheGround,
                                                                           .UseCustomLifeTime = true,
                                                                           .LifeTime = PoolSeconds});
            // Healing gets the same PoolSeconds as the picture, so that both end together.
            Commands().Add(pool, RestoreHpRange{PoolSeconds, at.Value});
        });
    }

    void Heal(float dt) {
        // Healing is spread over time: a frame of 0.02 seconds gives 1 hit point, and a whole stay
        // of 1.5 seconds about 75. The frame in which the time runs out still heals. Pools that
        // overlap add up, as each appends its own event.
        ForEach([dt](Entity entity, RestoreHpRange& pool) {
            pool.ContinueTime -= dt;
            if (pool.ContinueTime <= 0) DestroyCommands().Destroy(entity);
            QuadrantSystem::VisitNear(pool.Middle, DedicationReach, [dt](const QuadrantData& near) {
                if (IsZombie(near) && !Has<SeriousInjury>(near.Entity))
                    Commands().Append(near.Entity, RestoreHpEvent{dt * PoolHeals});
            });
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::WitchUnitSystem)
SYSTEM(Dusktide::WitchSystem)
