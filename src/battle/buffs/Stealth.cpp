/*
 * Fades a unit's sprite out within half a second and gives it its old alpha back when the buff
 * ends. StealthState keeps that alpha meanwhile.
 */
#include "battle/buffs/BuffSystem.h"
#include "engine/ecs/Step.h"
#include "tables/sprites/SpriteData.h"

namespace Dusktide {
namespace {

struct StealthState {
    using Rare = void;
    float OriginalAlpha;
};

} // namespace

class StealthBuffSystem final : public BuffSystem<Stealth> {
    void UpdateBuff(float dt) override {
        constexpr float fade = 0.5f; // seconds
        // Has to come before the fade, which would otherwise spoil the alpha that is kept.
        ForEach(With<Stealth>, Without<BuffCreator, StealthState>,
                [](Entity entity, const SpriteColor& color) { Commands().Add(entity, StealthState{color.Value.W}); });
        ForEach(Without<BuffCreator>, [dt](Stealth& stealth, SpriteColor& color) {
            stealth.CurrentTime += dt;
            // Works on what the last frame left: frames of 0.1 seconds take an alpha of 1 to 0.8,
            // then 0.48.
            color.Value.W *= std::max(0.0f, 1 - stealth.CurrentTime / fade);
        });
        ForEach(Without<Stealth>, [](Entity entity, const StealthState& state, SpriteColor& color) {
            if (!Has<CustomStealthEndLogic>(entity)) color.Value.W = state.OriginalAlpha;
            Commands().Remove<StealthState>(entity);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::StealthBuffSystem)
