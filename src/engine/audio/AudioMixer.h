#pragma once

#include "engine/audio/AudioStream.h"
#include "engine/audio/Limiter.h"
#include "engine/reflect/Reflect.h"

#include <array>
#include <atomic>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

namespace Engine {

enum class AudioGroup { Music, Sound, UISound };
ENUM_NAMES(AudioGroup, Music, Sound, UISound)

// One playing of a clip. The game sets the first part, the mixer follows without clicks.
struct AudioVoice {
    std::shared_ptr<const AudioClip> Clip;
    AudioGroup Group = AudioGroup::Sound;
    std::atomic<float> Volume = 1;
    std::atomic<bool> Loop = false, Paused = false, Stopped = false;

    std::unique_ptr<AudioStream> Stream; // of a packed clip
    double Position = 0;                 // in frames of the clip, or of what the stream still holds; below 0: waits
    double Speed = 1;
    float Nearness = 1;
    float Gain = 0;
    bool Begun = false;
};

// Adds up all voices. Each group has a limiter of its own, so that a battle of hundreds never drowns the music.
class AudioMixer {
public:
    static constexpr size_t MaxVoices = 48; // of one group; beyond, the oldest gives way

    void Play(std::shared_ptr<AudioVoice> voice);
    void SetPaused(bool paused) { m_Paused = paused; }
    void SetVolume(AudioGroup group, float volume) { m_Groups[static_cast<size_t>(group)].Volume = volume; }

    void Mix(std::span<float> stereo); // called by the audio device's thread; adds nothing, replaces

private:
    struct Group {
        std::atomic<float> Volume = 1;
        Limiter Bus;
        std::vector<std::shared_ptr<AudioVoice>> Voices; // oldest first
    };
    void TakeNewVoices();
    void MixBlock(Limiter::Block& out);

    std::mutex m_Lock; // guards m_New only, so that neither side ever waits for a mix
    std::vector<std::shared_ptr<AudioVoice>> m_New;
    std::atomic<bool> m_Paused = false;

    std::array<Group, 3> m_Groups{{{1, Limiter(0.6f), {}}, {1, Limiter(0.5f), {}}, {1, Limiter(0.6f), {}}}};
    Limiter m_Master{0.95f};
    Limiter::Block m_Block{};
    size_t m_Used = m_Block.size(); // samples of m_Block that were handed out
    uint32_t m_Variation = 1;
};

} // namespace Engine
