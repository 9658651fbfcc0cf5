/*
 * Makes living dogs of the player's horde speed up and bark near their prey, and calls the zombies
 * around to them. A timer allows the bark; from then on Track looks at the prey in each update
 * until the dog has barked. Called zombies bear a DogConvene, which the second pass counts down
 * and removes.
 */
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// The horde's own dog. It runs the last stretch to its prey and barks, and the zombies around it come along.
struct DogTrackerData {
    using Rare = void;
    float TriggerDistance = 0; // of its prey; its bark is heard twice as far
    float SpeedScale = 1;
    float DefaultTime = 1; // seconds between two barks

    float SpaceTime = 0; // since the last one
    bool IsCanBark = false;
    bool Enable = false; // it runs
};
REFLECT(DogTrackerData, TriggerDistance, SpeedScale, DefaultTime)

struct DogTrackerLogicVariable : UnitLogicVariable<DogTrackerData> {};
REFLECT_DERIVED(DogTrackerLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct DogConvene { // a zombie that has followed a bark, and minds no other for a while
    using Rare = void;
    float SignTime;
};

void ConveneEntity(Float3 center, float radius) {
    constexpr float longestWay = 60, deafness = 30, overAFight = 0.9f;
    QuadrantSystem::VisitNear(center, radius, [&](const QuadrantData& near) {
        // Dogs don't follow each other, and whoever is already on his way isn't sent to a new
        // place by the next bark.
        if (near.UnitType != UnitType::Zombie || Has<DogTrackerData>(near.Entity) || Has<DogConvene>(near.Entity))
            return;
        // The goal is where the dog is at this moment, not its prey, and it doesn't move along
        // with the dog.
        Commands().Add(near.Entity, ActionTrend{{center.X, center.Y, 0}, longestWay});
        Commands().Set(near.Entity, ObeyEvaluate{overAFight});
        Commands().Add(near.Entity, DogConvene{deafness});
    });
}

} // namespace

class DogTrackerSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        ForEach(Without<Dead>, [dt](Entity dog, UnitData& unit, SpeedData& speed, DogTrackerData& data,
                                    const Translation& at, const TeamId& team, const AttackAction* action) {
            if (team.Value != Constant::PlayerZombieTeamId) return;
            data.SpaceTime += dt;
            if (data.SpaceTime >= data.DefaultTime) {
                // Stays set until the dog barks, while the timer runs on. With a DefaultTime of 3
                // and prey found only at second 5, the bark after that may come at second 6.
                data.IsCanBark = true;
                data.SpaceTime = 0;
            }
            const bool isChasing = action && action->AttackStatus == AttackStatus::MoveToTarget;
            // Between barks Track isn't called, so Enable and the pace stay as they were even if
            // the prey gets away.
            if (data.IsCanBark) Track(dog, speed, data, at.Value, action, isChasing);
            const UnitAnimType walk = UnitAnimType::Move, gallop = UnitAnimType::CustomSkill0;
            const bool gallops = data.Enable && isChasing;
            // Changes only from one of these two to the other, so an attack isn't cut short and a
            // gallop isn't started afresh in every update.
            if (unit.UnitAnimType == (gallops ? walk : gallop)) unit.SwitchAnim(gallops ? gallop : walk);
        });
        ForEach(Without<Dead>, [dt](Entity zombie, DogConvene& mark) {
            if ((mark.SignTime -= dt) <= 0) Commands().Remove<DogConvene>(zombie);
        });
    }

    static void Track(Entity dog, SpeedData& speed, DogTrackerData& data, Float3 at, const AttackAction* action,
                      bool isChasing) {
        const Translation* prey = action ? TryGet<Translation>(action->Target) : nullptr;
        const bool isNear = prey && Distance(prey->Value.Xy(), at.Xy()) <= data.TriggerDistance;
        Value& pace = speed.BasicValue;
        if (!isNear) {
            // Ends the gallop even in the case below where the pace is kept.
            data.Enable = false;
            if (!action || prey) pace.CurrentValue = pace.OriginalValue; // else it runs on until it knows better
            return;
        }
        if (isChasing) {
            data.Enable = true;
            // Reckoned from the original value, so it doesn't grow with each bark: 2 with a scale
            // of 1.5 stays at 3.
            pace.CurrentValue = pace.OriginalValue * data.SpeedScale;
            ConveneEntity(at, 2 * data.TriggerDistance);
        }
        // Near its prey but not chasing, a dog that ran before still barks, without calling
        // anybody. One that didn't run saves its bark for the chase.
        if (!data.Enable) return;
        data.IsCanBark = false;
        SpriteSheetParticleSystem::CreateParticle(
            {.Id = SpriteSheetParticleValue::Dog_Barking, .Position = {-0.7f, 0.4f, 0}, .Parent = dog});
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::DogTrackerSystem)
