#pragma once

#include "engine/audio/AudioMixer.h"

namespace Engine {

// The way to the loudspeaker. Until it is opened, and on machines without one, sounds take their time just the same but
// nobody hears them.
namespace Audio {

void Open(); // by the application that has a window
void Close();

void Play(std::shared_ptr<AudioVoice> voice);
void SetPaused(bool paused); // all sound, where it is
bool IsPaused();
void SetVolume(AudioGroup group, float volume);

} // namespace Audio
} // namespace Engine
