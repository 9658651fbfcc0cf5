#include "engine/audio/AudioSource.h"

#include "engine/core/Time.h"

#include <cmath>

namespace Engine {

void AudioSource::Play() {
    Stop();
    if (!Clip || Clip->Frames() == 0 || !IsRunning()) return;
    m_Voice = std::make_shared<AudioVoice>();
    m_Voice->Clip = Clip;
    m_Voice->Group = Group;
    m_Handed = false; // only at the end of the frame: a fade that begins with it may turn it down first
    m_Time = 0;
}

void AudioSource::Stop() {
    if (m_Voice) m_Voice->Stopped = true;
    m_Voice = nullptr;
}

void AudioSource::Pause() {
    if (m_Voice) m_Voice->Paused = true;
}
void AudioSource::Resume() {
    if (m_Voice) m_Voice->Paused = false;
}

void AudioSource::OnStart() {
    if (PlayOnStart) Play();
}

void AudioSource::OnLateUpdate() {
    if (!m_Voice) return;
    m_Voice->Volume = Volume;
    m_Voice->Loop = Loop;
    if (!std::exchange(m_Handed, true)) return Audio::Play(m_Voice);
    if (m_Voice->Paused || Audio::IsPaused()) return;
    m_Time += Time::RealDelta();
    const float length = m_Voice->Clip->Length();
    if (Loop)
        m_Time = std::fmod(m_Time, length);
    else if (m_Time >= length)
        m_Voice = nullptr; // the mixer plays the last few samples by itself
}

} // namespace Engine
