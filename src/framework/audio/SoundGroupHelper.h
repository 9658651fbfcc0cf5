#pragma once

#include "engine/core/Signal.h"
#include "framework/audio/SoundAgentHelper.h"

#include <vector>

namespace KorvaneFramework::Runtime {

using SoundModuleType = Engine::AudioGroup;

// The agents of one kind of sound, on objects below its own. Music has one, so that a new piece ends the old one; the
// others have as many as were ever heard together.
class SoundGroupHelper : public Engine::Component {
public:
    Runtime::SoundModuleType SoundModuleType = Runtime::SoundModuleType::Sound;

    SoundAgentHelper& Play(AudioEnum sound, std::shared_ptr<const Engine::AudioClip> clip, float fadeInSeconds);
    void Stop(float fadeOutSeconds);

    float Volume() const { return m_Volume; }
    void SetVolume(float volume); // the player's wish
    Engine::Signal<float> OnVolumeChanged;
    void SetLoudness(float loudness); // what the game makes of it for a while, from 0 to 1

    const std::vector<SoundAgentHelper*>& SoundHelpers() const { return m_SoundHelpers; }

private:
    SoundAgentHelper& FreeAgent();

    std::vector<SoundAgentHelper*> m_SoundHelpers;
    float m_Volume = 1, m_Loudness = 1;
};
REFLECT_DERIVED(SoundGroupHelper, Engine::Component, SoundModuleType)

} // namespace KorvaneFramework::Runtime
