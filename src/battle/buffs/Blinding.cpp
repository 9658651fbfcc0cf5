/*
 * Shows an effect over a blinded unit for as long as the buff lasts. BlindingState marks who has
 * one already and remembers which, so that it is made once and can be found again for its removal.
 */
#include "battle/buffs/BuffSystem.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Step.h"

namespace Dusktide {
namespace {

struct BlindingState {
    using Rare = void;
    Entity Effect; // over its head
};

} // namespace

// DamageSystem lets the blows miss.
class BlindingBuffSystem final : public BuffSystem<Blinding> {
    void UpdateBuff(float) override {
        // A buff that is renewed while it lasts finds the state still there and gets no second
        // effect.
        ForEach(With<Blinding>, Without<BlindingState>, [](Entity entity, const BoneData& bones) {
            constexpr Float3 fromHead{0, -0.5f, -0.01f};
            const Entity effect = SpriteSheetParticleSystem::CreateParticle(
                {.Id = SpriteSheetParticleValue::Blinding, .Position = bones.HeadPos + fromHead, .Parent = entity});
            Commands().Add(entity, BlindingState{effect});
        });
        ForEach(Without<Blinding>, [](Entity entity, const BlindingState& state) {
            DestroyCommands().Destroy(state.Effect);
            Commands().Remove<BlindingState>(entity);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::BlindingBuffSystem)
