#pragma once

#include "engine/audio/Audio.h"
#include "engine/scene/Component.h"

namespace Engine {

// Plays one clip at a time. It plays as long by the frame's clock whether or not anyone can hear it, so a script hears
// what a player does.
class AudioSource : public Component {
public:
    std::shared_ptr<const AudioClip> Clip; // absent: silent, and never playing
    AudioGroup Group = AudioGroup::Sound;
    float Volume = 1; // may change while it plays
    bool Loop = false;
    bool PlayOnStart = false;

    void Play(); // from the beginning
    void Stop();
    void Pause();
    void Resume();
    bool IsPlaying() const { return m_Voice && !m_Voice->Paused; }

protected:
    void OnStart() override;
    void OnLateUpdate() override;
    void OnDisable() override { Stop(); }

private:
    std::shared_ptr<AudioVoice> m_Voice;
    bool m_Handed = false; // to the mixer
    float m_Time = 0;      // since the beginning, without pauses
};
REFLECT_DERIVED(AudioSource, Component, Clip, Group, Volume, Loop, PlayOnStart)

} // namespace Engine
