/*
 * Gives each fallen boss his end just once. HeroSystem finds a dead entity with Hero, marks it
 * with HeroDyingData and queues a HeroFalls event, whose Action does the camera and the sound.
 * Lightning is up to the boss, and its particle is made in the system itself.
 */
#include "battle/bosses/Boss.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/render/CameraControl.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"
#include "tables/levels/LevelDataConfig.h"

namespace Dusktide {
namespace {

struct HeroDyingData { // has fallen
    using Rare = void;
};

struct HeroFalls {
    bool InLightning;

    void Action() const {
        using namespace KorvaneFramework::Runtime;
        // Comes before the check for audio, so the camera shakes even without any.
        if (InLightning && CameraControl::HasInstance()) CameraControl::Instance().ShakeCamera(4, 1);
        auto* audio = Game::Audio;
        if (!audio) return;
        if (InLightning) audio->PlayUISound(AudioEnum::Sound_Thunder); // over the noise of the battle
        const LevelDataConfig* level = LevelAttempt::Current().Level;
        // A silent level has its music started here, with or without lightning.
        if (level && level->IsSilent) audio->PlaySound(SoundModuleType::Music, level->Music, 2);
    }
};

} // namespace

// The end of a boss.
class HeroSystem final : public System {
    void OnUpdate() override {
        if (TimeSystem::DeltaTime() <= 0) return;
        ForEach(With<Dead>, Without<HeroDyingData>, [this](Entity hero, const Hero& boss, const LocalToWorld& place) {
            // He can stay Dead for many frames; the mark keeps the thunder from repeating.
            Commands().Add(hero, HeroDyingData{});
            m_Falls.Add({boss.FallsInLightning});
            if (!boss.FallsInLightning) return;
            constexpr Float3 before{0, 0, -0.011f};
            SpriteSheetParticleSystem::CreateParticle(
                {.Id = SpriteSheetParticleValue::HeroDyingThunder, .Position = place.Value.Position() + before});
        });
    }

    EcsEvent<HeroFalls> m_Falls;
};

} // namespace Dusktide

SYSTEM(Dusktide::HeroSystem)
