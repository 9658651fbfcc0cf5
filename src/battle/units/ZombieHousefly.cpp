/*
 * Breeds flies on a zombie and lets them go at its enemies. A fly is an entity of its own with a
 * HouseFly, and while it is carried the zombie's HouseFlyBuffer lists it too. OnUpdate first adds
 * the buffer and the Sprint that the later loops need, then sets the speed and calls Release, then
 * breeds, and at last moves all flies. Release hands a fly over by setting its Target; from then
 * on Fly makes it chase and bite instead of circle.
 */
#include "battle/ai/EvaluateSystem.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Breeds flies, which carry it along and which it sets upon people, also behind walls.
struct ZombieHouseflyData {
    using Rare = void;
    int CarryCount = 0;                // flies around it, at most
    int ReleaseCount = 0;              // flies in its whole life
    int MoveDistanceBeforeRelease = 0; // it keeps them until it has walked so far
    Int2 Range;                        // cells in which they find somebody
    Float2 AtkRange;                   // a bite does least and most
    float CritProbability = 0;         // of the last bite
    float AtkRatio = 1;                // of that one, to the zombie's own attack
    // Being reflected, it may start above 0, and then the first fly comes sooner.
    float NextCreateFlyTime = 0;       // since the last fly was due

    // This and the next one are not reflected: they count from 0 for the unit, against
    // MoveDistanceBeforeRelease and ReleaseCount.
    float AlreadyMoveDistance = 0;
    int AlreadyReleaseCount = 0;
};
REFLECT(ZombieHouseflyData, CarryCount, ReleaseCount, MoveDistanceBeforeRelease, Range, AtkRange, CritProbability,
        AtkRatio, NextCreateFlyTime)

struct ZombieHouseflyDataLogicVariable : UnitLogicVariable<ZombieHouseflyData> {};
REFLECT_DERIVED(ZombieHouseflyDataLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct HouseFlyBuffer { // carried by the zombie, the oldest first
    using Rare = void;
    Entity FlyEntity;
};

struct HouseFly {
    Entity Creator;
    Float2 AtkRange;
    float CritProbability;
    // Worked out when the fly is bred. If the zombie's attack changes later, flies that already
    // exist keep the old value.
    float CritAtk;

    Entity Target; // none: it circles around its zombie
    float AliveTime = 0;
    // Starts at a full FlyBiteInterval, so that the first bite after the release need not wait for
    // one.
    float NextAtkTime = 0.5f; // since the last bite
    int AttackCount = 6;      // bites that are left
};

constexpr float FlyBreedingInterval = 5, FlyBiteInterval = 0.5f, FlyChaseSpeed = 6;

// Around the head: behind it when it is higher.
Float3 CircleOfFly(float time) {
    // In radians a second, so one round takes about 2.1 seconds.
    constexpr float speed = 3;
    const float x = std::cos(speed * time), y = std::sin(speed * time);
    return {0.8f * x, 1.1f + 0.3f * y, 0.1f * y};
}

Entity FindPrey(Float3 at, TeamId team, Int2 range, Random& random) {
    // The halves are whole numbers, and the zombie's own cell comes on top. At X 7.3 with a range
    // of 5 the cell is 7 and the reach 2, so the search goes from 5 to 10. A range of 4 gives the
    // same 5 cells.
    const Float2 cell{std::floor(at.X), std::floor(at.Y)},
        reach{static_cast<float>(range.X / 2), static_cast<float>(range.Y / 2)};
    Entity prey;
    int found = 0;
    QuadrantSystem::ForEachIn(cell - reach, cell + reach + Float2{1, 1}, [&](const QuadrantData& near) {
        if (!EvaluateSystem::CanHit(team.Value, near.Entity)) return;
        // Draws one without a list. The first is taken, the second replaces it with a chance of
        // 1/2, the third with 1/3; of three, the first remains with 1/2 * 2/3 = 1/3, like the
        // others.
        if (random.Int(0, ++found) == 0) prey = near.Entity; // each with the same chance
    });
    return prey;
}

// Uses up one bite. Of six, the first five do damage from AtkRange; the sixth does CritAtk instead
// with a chance of CritProbability.
float Bite(HouseFly& fly, Random& random) {
    const float damage = random.Float(fly.AtkRange.X, fly.AtkRange.Y);
    const bool isLast = --fly.AttackCount == 0;
    return isLast && random.Float() < fly.CritProbability ? fly.CritAtk : damage;
}

} // namespace

class ZombieHouseflySystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        ForEach(With<ZombieHouseflyData>, Without<Buffer<HouseFlyBuffer>>, [](Entity zombie) {
            Commands().Add(zombie, Buffer<HouseFlyBuffer>());
            Commands().Add(zombie, Sprint{zombie});
        });
        ForEach([dt](ZombieHouseflyData& data, Buffer<HouseFlyBuffer>& flies, Sprint& sprint, const SpeedData& speed,
                     const TeamId& team, const Translation& at, Random& random) {
            data.NextCreateFlyTime += dt;
            data.AlreadyMoveDistance += Distance(speed.LastTranslation.Xy(), speed.Last2Translation.Xy());
            // Without flies the ratio is 0.75, with one it is 1 and with four 1.75, so each fly
            // let go slows the zombie down again.
            sprint.FixValue.Ratio = 0.75f + 0.25f * static_cast<float>(flies.Length());
            Release(data, flies, team, at.Value, random);
        });
        ForEach([](Entity zombie, ZombieHouseflyData& data, Buffer<HouseFlyBuffer>& flies, const AttackData& attack,
                   const Translation& at) {
            if (data.NextCreateFlyTime <= FlyBreedingInterval) return;
            // Reset even when there is no room for another fly. A full swarm thus saves nothing
            // up, and a place that gets free is filled when the next fly is due.
            data.NextCreateFlyTime = 0;
            if (flies.Length() >= data.CarryCount) return;
            const Entity fly = SpriteSheetParticleSystem::CreateParticle(
                {.Id = SpriteSheetParticleValue::Fly, .Position = at.Value, .Scale = {1.3f, 1.3f, 1.3f}});
            Commands().Add(fly, HouseFly{zombie, data.AtkRange, data.CritProbability,
                                         data.AtkRatio * static_cast<float>(attack.Atk())});
            flies.Add({fly});
        });
        Fly(dt);
    }

    static void Release(ZombieHouseflyData& data, Buffer<HouseFlyBuffer>& flies, TeamId team, Float3 at,
                        Random& random) {
        const bool mayRelease = data.AlreadyReleaseCount < data.ReleaseCount &&
                                data.AlreadyMoveDistance > static_cast<float>(data.MoveDistanceBeforeRelease);
        // The chance is drawn before the search, so that FindPrey runs in about one frame out of
        // four. One call lets go of one fly at most.
        if (!mayRelease || flies.Empty() || !random.Percent(25)) return;
        const Entity prey = FindPrey(at, team, data.Range, random);
        if (!prey) return;
        if (const HouseFly* fly = TryGet<HouseFly>(flies[0].FlyEntity)) {
            // TryGet gives read access here, so the fly is copied, changed and set as a whole. Its
            // age and its bites come along with the copy.
            HouseFly released = *fly;
            released.Target = prey;
            Commands().Set(flies[0].FlyEntity, released);
        }
        // Reached only with a prey found; otherwise the fly stays with the zombie and does not
        // count. The oldest one goes, as new flies are added at the end.
        flies.RemoveAt(0);
        ++data.AlreadyReleaseCount;
    }

    void Fly(float dt) {
        ForEach([dt](Entity entity, HouseFly& fly, Translation& at, Random& random) {
            const LocalToWorld* zombie = TryGet<LocalToWorld>(fly.Creator);
            // Flies do not outlive their zombie, not even those that are already after somebody.
            if (!zombie) return DestroyCommands().Destroy(entity);
            const Float3 circle = CircleOfFly(fly.AliveTime);
            fly.AliveTime += dt;
            if (!fly.Target) {
                at.Value = zombie->Value.Position() + circle;
                return;
            }
            const LocalToWorld* prey = TryGet<LocalToWorld>(fly.Target);
            // The last bite leaves AttackCount at 0, and the fly goes in the next frame. It also
            // goes when its prey has vanished; it does not look for another.
            if (!prey || fly.AttackCount <= 0) return DestroyCommands().Destroy(entity);
            // The circle is added to the prey's position, so the fly buzzes around it as it did
            // around the zombie. The step below is cut to the way that is left, which keeps it
            // from overshooting.
            const Float3 way = prey->Value.Position() + circle - at.Value;
            at.Value += NormalizeSafe(way) * std::min(Length(way), FlyChaseSpeed * dt);
            fly.NextAtkTime += dt;
            if (fly.NextAtkTime <= FlyBiteInterval) return;
            fly.NextAtkTime = 0;
            Commands().Append(fly.Target, DamageEvent{.Damage = Bite(fly, random)});
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::ZombieHouseflySystem)
