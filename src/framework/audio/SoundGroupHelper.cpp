/*
 * Hands sounds of one kind to agents, makes new agents when all are busy, and sets the volume of
 * the whole kind.
 */
#include "framework/audio/SoundGroupHelper.h"

namespace KorvaneFramework::Runtime {

SoundAgentHelper& SoundGroupHelper::FreeAgent() {
    // Music takes its one agent even while that plays. The list never shrinks, so the number in a
    // new name is not used twice.
    for (SoundAgentHelper* agent : m_SoundHelpers)
        if (SoundModuleType == SoundModuleType::Music || !agent->IsPlaying()) return *agent;

    const std::string name = Engine::EnumName(SoundModuleType) + std::to_string(m_SoundHelpers.size());
    m_SoundHelpers.push_back(&Owner().AddChild(name).Add<SoundAgentHelper>());
    return *m_SoundHelpers.back();
}

SoundAgentHelper& SoundGroupHelper::Play(AudioEnum sound, std::shared_ptr<const Engine::AudioClip> clip,
                                         float fadeInSeconds) {
    SoundAgentHelper& agent = FreeAgent();
    agent.AudioEnum = sound;
    agent.Clip = std::move(clip);
    agent.Group = SoundModuleType;
    agent.Loop = SoundModuleType == SoundModuleType::Music; // who had it before may have changed that
    agent.Play(fadeInSeconds);
    return agent;
}

void SoundGroupHelper::Stop(float fadeOutSeconds) {
    for (SoundAgentHelper* agent : m_SoundHelpers) agent->Stop(fadeOutSeconds);
}

void SoundGroupHelper::SetVolume(float volume) {
    m_Volume = volume;
    // A wish of 0.8 at loudness 0.5 gives 0.4, but listeners are told 0.8.
    Engine::Audio::SetVolume(SoundModuleType, m_Volume * m_Loudness);
    OnVolumeChanged.Raise(volume);
}

void SoundGroupHelper::SetLoudness(float loudness) {
    if (loudness == m_Loudness) return;
    m_Loudness = loudness;
    // No signal here, as the player's wish is unchanged.
    Engine::Audio::SetVolume(SoundModuleType, m_Volume * m_Loudness);
}

} // namespace KorvaneFramework::Runtime
