#include "battle/bosses/Boss.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {
namespace {

struct HeroDyingData { // has been struck
    using Rare = void;
};

} // namespace

// The end of a boss.
class HeroSystem final : public System {
    void OnUpdate() override {
        if (TimeSystem::DeltaTime() <= 0) return;
        ForEach(With<Dead, Hero>, Without<HeroDyingData>, [](Entity hero, const LocalToWorld& place) {
            constexpr Float3 before{0, 0, -0.011f};
            SpriteSheetParticleSystem::CreateParticle(
                {.Id = SpriteSheetParticleValue::HeroDyingThunder, .Position = place.Value.Position() + before});
            Commands().Add(hero, HeroDyingData{});
        });
        ForEach([](Entity thing, const BelongsToBoss& owner) {
            if (!Exists(owner.Boss) || Has<Dead>(owner.Boss)) DestroyCommands().Destroy(thing);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::HeroSystem)
