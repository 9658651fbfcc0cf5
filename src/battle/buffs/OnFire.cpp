/*
 * Burns a unit by Atk at once and then again after each AtkInterval, with a flame at every blow.
 * OnFireState holds the countdown: it is given to whoever begins to burn, run down while the fire
 * lasts and removed after it. Who has AntiOnFire gets the state but no damage.
 */
#include "battle/buffs/BuffSystem.h"
#include "battle/combat/DamageEvent.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/world/ComponentAuthoring.h"
#include "engine/ecs/Step.h"
#include "tables/units/BuffVariable.h"

namespace Dusktide {

REFLECT(OnFire, Time, Atk, AtkInterval)

struct OnFireBuffVariable : BuffVariable<OnFire> {};
REFLECT_DERIVED(OnFireBuffVariable, BuffVariableBase, Value)
class OnFireAuthoring final : public ComponentAuthoring<OnFire> {};
REFLECT_DERIVED(OnFireAuthoring, Component, Time, Atk, AtkInterval)

namespace {

// Apart from the buff: patches of fire renew that in every frame, and it still hurts once an interval.
struct OnFireState {
    using Rare = void;
    // Begins at zero, so the first blow doesn't wait for an interval.
    float NextFireAtkTime;
};

} // namespace

class OnFireBuffSystem final : public BuffSystem<OnFire> {
    void UpdateBuff(float dt) override {
        // A buff creator holds OnFire only to hand it on, so it must not burn itself.
        ForEach(With<OnFire>, Without<OnFireState, BuffCreator>,
                [](Entity entity) { Commands().Add(entity, OnFireState{}); });
        ForEach(Without<AntiOnFire, BuffCreator>, [dt](Entity entity, Buffer<DamageEvent>& hits, OnFireState& state,
                                                       const OnFire& fire, const Translation& at) {
            state.NextFireAtkTime -= dt;
            if (state.NextFireAtkTime > 0) return;
            state.NextFireAtkTime = fire.AtkInterval;
            // The blow comes from where the unit itself stands and names no attacker.
            hits.Add({.AttackerPos = at.Value, .Damage = fire.Atk});
            SpriteSheetParticleSystem::CreateParticle(
                {.Id = SpriteSheetParticleValue::Burning, .Position = {0, 0, -0.01f}, .Parent = entity});
        });
        ForEach(With<OnFireState>, Without<OnFire>, [](Entity entity) { Commands().Remove<OnFireState>(entity); });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::OnFireBuffSystem)
