/*
 * Picks a wanted loudness from the frame's marks and two timers, then moves the music and sound
 * groups towards it gradually.
 */
#include "battle/effects/LoudnessSystem.h"

#include "battle/effects/AudioData.h"
#include "battle/world/LevelAttempt.h"
#include "engine/ecs/Step.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"

namespace Dusktide {

void LoudnessSystem::OnUpdate() {
    using namespace KorvaneFramework::Runtime;
    constexpr float lull = 4, rise = 2.5f, fall = 0.25f; // seconds; of the loudness in a second
    auto* audio = Game::Audio;
    if (!audio) return;
    Engine::World& world = World();
    // Each such frame starts the lull afresh, so short pauses don't end a fight.
    if (world.Count(With<AudioData>, WithAny<HumanGunShot, HumanPunch, ZombieBit>) > 0) m_Fight = lull;
    if (world.Count(With<OnBreakDoor>) > 0) Swell();

    const bool isFull = s_Swell > 0 || !LevelAttempt::Current().IsInLevel;
    const float wanted = isFull ? 1 : m_Fight > 0 ? Fighting : Waiting;
    const float dt = world.DeltaTime();
    // The clamp limits the step: from 0.45 towards 1, a dt of 0.1 gives 0.7, while falling takes
    // off only 0.025.
    m_Loudness = std::clamp(wanted, m_Loudness - fall * dt, m_Loudness + rise * dt);
    m_Fight -= dt;
    s_Swell -= dt;
    for (const SoundModuleType group : {SoundModuleType::Music, SoundModuleType::Sound})
        audio->SetLoudness(group, m_Loudness);
}

} // namespace Dusktide

SYSTEM(Dusktide::LoudnessSystem)
