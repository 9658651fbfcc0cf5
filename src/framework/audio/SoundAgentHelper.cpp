#include "framework/audio/SoundAgentHelper.h"

namespace KorvaneFramework::Runtime {

void SoundAgentHelper::Play(float fadeInSeconds) {
    m_Fade.Kill();
    Volume = 1;
    if (fadeInSeconds > 0) {
        Volume = 0;
        m_Fade = TweenField(*this, &AudioSource::Volume, 1, fadeInSeconds).SetEase(Engine::Ease::Linear);
    }
    AudioSource::Play();
}

void SoundAgentHelper::Stop(float fadeOutSeconds) {
    m_Fade.Kill();
    if (fadeOutSeconds <= 0) return AudioSource::Stop();
    m_Fade = TweenField(*this, &AudioSource::Volume, 0, fadeOutSeconds).SetEase(Engine::Ease::Linear);
    m_Fade.OnComplete([this] { AudioSource::Stop(); });
}

} // namespace KorvaneFramework::Runtime
