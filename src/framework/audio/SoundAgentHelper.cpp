/*
 * Starts and ends one source with optional fades. All of them go through m_Fade, so a new request
 * replaces the fade under way.
 */
#include "framework/audio/SoundAgentHelper.h"

namespace KorvaneFramework::Runtime {

void SoundAgentHelper::Play(float fadeInSeconds) {
    // An old fade-out would otherwise go on lowering the volume and stop the new sound at its end.
    m_Fade.Kill();
    Volume = 1;
    if (fadeInSeconds > 0) {
        Volume = 0;
        m_Fade = TweenField(*this, &AudioSource::Volume, 1, fadeInSeconds).SetEase(Engine::Ease::Linear);
    }
    // Without the qualifier this would call itself.
    AudioSource::Play();
}

void SoundAgentHelper::Stop(float fadeOutSeconds) { FadeOut(fadeOutSeconds, &AudioSource::Stop); }
void SoundAgentHelper::PauseCo(float fadeOutSeconds) { FadeOut(fadeOutSeconds, &AudioSource::Pause); }

void SoundAgentHelper::FadeOut(float seconds, void (AudioSource::*then)()) {
    m_Fade.Kill();
    if (seconds <= 0) return (this->*then)();
    m_Fade = TweenField(*this, &AudioSource::Volume, 0, seconds).SetEase(Engine::Ease::Linear);
    m_Fade.OnComplete([this, then] { (this->*then)(); });
}

} // namespace KorvaneFramework::Runtime
