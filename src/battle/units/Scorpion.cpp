#include "battle/ai/Action.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "tables/sprites/SpriteData.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Sneaks up unseen until it bites. Left in peace for a while, it may vanish again.
struct ScorpionData {
    using Rare = void;
    float StealthInterval = 1; // seconds without a wound until it tries to hide
    float StealthProbability = 0;
    float SlowDownPercentage = 0; // while it hides

    float CurrentWaitStealthTime = 0; // since the last try or wound
};
REFLECT(ScorpionData, StealthInterval, StealthProbability, SlowDownPercentage)

struct ScorpionLogicVariable : UnitLogicVariable<ScorpionData> {};
REFLECT_DERIVED(ScorpionLogicVariable, UnitLogicVariableBase, Value)

namespace {

// it has hidden for the first time
struct ScorpionInitState {
    using Rare = void;
};

void Hide(Entity scorpion, const ScorpionData& data, SpriteColor& color) {
    constexpr float faint = 0.2f; // the player still has to find it
    color.Value.W = faint;
    Commands().Add(scorpion, ZombieStealth{});
    Commands().Add(scorpion, SlowDown{scorpion, -1, {data.SlowDownPercentage, 0}});
}

void Reveal(Entity scorpion, SpriteColor& color) {
    color.Value.W = 1;
    Commands().Remove<ZombieStealth>(scorpion);
    Commands().Remove<SlowDown>(scorpion);
}

} // namespace

class ScorpionSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        ForEach(Without<ScorpionInitState>, [](Entity scorpion, const ScorpionData& data, SpriteColor& color) {
            Hide(scorpion, data, color);
            Commands().Add(scorpion, ScorpionInitState{});
        });
        ForEach(With<ScorpionInitState>, [dt](Entity scorpion, ScorpionData& data, SpriteColor& color,
                                              const Buffer<DamageEvent>& hits, Random& random) {
            data.CurrentWaitStealthTime = hits.Empty() ? data.CurrentWaitStealthTime + dt : 0;
            if (data.CurrentWaitStealthTime < data.StealthInterval) return;
            data.CurrentWaitStealthTime = 0;
            if (random.Float() <= data.StealthProbability)
                Hide(scorpion, data, color);
            else
                Reveal(scorpion, color);
        });
        ForEach(With<ScorpionInitState, ScorpionData, ZombieStealth>,
                [](Entity scorpion, const AttackAction& action, SpriteColor& color) {
                    if (action.IsAttack) Reveal(scorpion, color);
                });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::ScorpionSystem)
