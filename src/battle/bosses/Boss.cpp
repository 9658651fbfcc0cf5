#include "battle/bosses/Boss.h"

#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/render/CameraControl.h"
#include "battle/world/LevelAttempt.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/Game.h"

namespace Dusktide {

bool AreBossesTalking() {
    const LevelAttempt& attempt = LevelAttempt::Current();
    return attempt.Level && !attempt.IsLevelStart;
}

void Announce(Entity boss, const char* intent, float radius, float seconds) {
    Commands().Add(boss, BossIntent{intent});
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Danger,
                                               .Position = {0, -radius, 1},
                                               .Scale = {radius, radius, 1},
                                               .Parent = boss,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
}

float SecondsOfBlow(float time, float dt) {
    constexpr float between = 0.25f;
    return std::floor(time / between) != std::floor((time - dt) / between) ? between : 0;
}

void BossRoarsEvent::Action() const {
    using namespace KorvaneFramework::Runtime;
    if (CameraControl::HasInstance()) CameraControl::Instance().ShakeCamera(Turns ? 4 : 2, Turns ? 1.2f : 0.6f);
    auto* audio = Game::GetFrameworkComponent<AudioComponent>();
    if (!audio) return;
    audio->PlayUISound(AudioEnum::Sound_BossTurns); // a crowd turns down whatever sounds among its blows
    if (Turns) audio->PlaySound(SoundModuleType::Music, AudioEnum::Music_BossAngry, 0.3f);
}

} // namespace Dusktide
