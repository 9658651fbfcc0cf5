#pragma once

#include "engine/audio/AudioMixer.h"

#include <string>

namespace Engine {

// The way to the loudspeaker. Until it is opened, and on machines without one, sounds take their time just the same but
// nobody hears them.
namespace Audio {

inline bool IsUnwanted = false; // sounds aren't even read: for battles that are only counted

// By the application that has a window. The device takes so many frames at a time: 512 are 12 ms between a tap and its
// sound, and must suffice until the next are mixed.
void Open(int bufferFrames = 512);
void Close();

void Play(std::shared_ptr<AudioVoice> voice);
void SetPaused(bool paused); // all sound, where it is
bool IsPaused();
void SetVolume(AudioGroup group, float volume);

// Without a loudspeaker, what would be heard can be written down, a frame of the game at a time.
void Record();
void RecordFrame(float seconds); // nothing unless Record was called
std::string Recorded();          // as a .wav file, all since Record

} // namespace Audio
} // namespace Engine
