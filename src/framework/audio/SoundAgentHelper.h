#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioEnum.h"

namespace KorvaneFramework::Runtime {

// One player of sounds. When its sound is over, its group may give it another.
class SoundAgentHelper : public Engine::AudioSource {
public:
    Runtime::AudioEnum AudioEnum = Runtime::AudioEnum::None;

    // Fades take game time, so they stand still while the game is paused.
    void Play(float fadeInSeconds = 0); // from the beginning
    void Stop(float fadeOutSeconds = 0);
    void PauseCo(float fadeOutSeconds); // Resume goes on, as softly as the fade ended

private:
    void FadeOut(float seconds, void (AudioSource::*then)());

    Engine::Tween m_Fade;
};
REFLECT_DERIVED(SoundAgentHelper, Engine::AudioSource)

} // namespace KorvaneFramework::Runtime
