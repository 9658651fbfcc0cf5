#include "engine/audio/AudioMixer.h"

#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Engine {
namespace {

constexpr float MaxGainStep = 0.3f; // a block: full volume in 10 ms, too slow for a click and too fast for a delay
constexpr float Farewell = 0.004f;  // of music that gives way to other music, which takes it 0.7 s

// A crowd is as loud as the first few, not as all of them together.
constexpr int Few = 2;
float ShareOf(size_t voices) { return std::min(std::sqrt(Few / std::max(static_cast<float>(voices), 1.0f)), 1.0f); }

// Shots and blows of a crowd, equally loud, would be nothing but noise: most are far away, a few are near.
constexpr float LongestBlow = 0.5f; // seconds
float PlaceInCrowd(float chance) { return 0.35f + 1.65f * chance * chance * chance; }

// False when the clip is over.
bool Add(Limiter::Block& sum, AudioVoice& voice, float target) {
    const auto needed = static_cast<size_t>(std::ceil(Limiter::Frames * voice.Speed)) + 2; // one on each side
    const std::span<const int16_t> samples =
        voice.Stream ? voice.Stream->Continue(voice.Position, needed, voice.Loop) : voice.Clip->Samples;
    const size_t frames = samples.size() / 2;
    const bool loop = voice.Loop && !voice.Stream; // which goes round by itself
    const float most = voice.Stopped && voice.Group == AudioGroup::Music ? Farewell : MaxGainStep;
    const float step = std::clamp(target - voice.Gain, -most, most) / Limiter::Frames;
    for (size_t i = 0; i < Limiter::Frames; ++i) {
        if (voice.Position < 0) {
            voice.Position += voice.Speed;
            continue;
        }
        if (voice.Position >= static_cast<double>(frames)) {
            if (!loop) return false;
            voice.Position -= static_cast<double>(frames);
        }
        const auto at = static_cast<size_t>(voice.Position);
        const size_t next = at + 1 < frames ? at + 1 : loop ? 0 : at;
        const float way = static_cast<float>(voice.Position - static_cast<double>(at));
        const float gain = (voice.Gain + step * static_cast<float>(i)) / 32768;
        for (size_t side = 0; side < 2; ++side) {
            const float from = samples[at * 2 + side], to = samples[next * 2 + side];
            sum[i * 2 + side] += (from + (to - from) * way) * gain;
        }
        voice.Position += voice.Speed;
    }
    voice.Gain = std::fabs(target - voice.Gain) <= most ? target : voice.Gain + step * Limiter::Frames;
    return true;
}

} // namespace

void AudioMixer::Play(std::shared_ptr<AudioVoice> voice) {
    if (!voice->Clip || voice->Clip->Frames() == 0) return;
    if (!voice->Clip->Packed.empty()) voice->Stream = std::make_unique<AudioStream>(voice->Clip);
    std::scoped_lock lock(m_Lock);
    m_New.push_back(std::move(voice));
}

void AudioMixer::TakeNewVoices() {
    std::vector<std::shared_ptr<AudioVoice>> arrived;
    {
        std::scoped_lock lock(m_Lock);
        arrived.swap(m_New);
    }
    for (auto& voice : arrived) {
        auto& voices = m_Groups[static_cast<size_t>(voice->Group)].Voices;
        const auto sounding = std::count_if(voices.begin(), voices.end(), [](const auto& v) { return !v->Stopped; });
        if (sounding >= static_cast<long>(MaxVoices)) {
            const auto oldest =
                std::find_if(voices.begin(), voices.end(), [](const auto& v) { return !v->Stopped && !v->Loop; });
            if (oldest != voices.end()) (*oldest)->Stopped = true;
        }
        // Thirty times the very same shot would sound like a machine, and shots that only fall on frames of the game
        // would hum.
        if (voice->Group == AudioGroup::Sound && !voice->Stream) {
            Random chance(m_Variation++ * 2654435761u);
            voice->Speed = chance.Float(0.94f, 1.06f);
            voice->Position = -chance.Float(0, AudioClip::Rate / 30.0f);
            if (sounding > Few && voice->Clip->Length() < LongestBlow) voice->Nearness = PlaceInCrowd(chance.Float());
        }
        voices.push_back(std::move(voice));
    }
}

void AudioMixer::MixBlock(Limiter::Block& out) {
    TakeNewVoices();
    out = {};
    const bool allPaused = m_Paused;
    for (Group& group : m_Groups) {
        Limiter::Block bus{};
        const float volume = group.Volume * ShareOf(group.Voices.size());
        std::erase_if(group.Voices, [&](const std::shared_ptr<AudioVoice>& voice) {
            const bool silent = allPaused || voice->Paused || voice->Stopped;
            const float target = silent ? 0 : voice->Volume * voice->Nearness * volume;
            if (!std::exchange(voice->Begun, true)) voice->Gain = target; // clips begin softly by themselves
            if (silent && voice->Gain == 0) return voice->Stopped.load();
            return !Add(bus, *voice, target);
        });
        group.Bus.Process(bus);
        for (size_t i = 0; i < out.size(); ++i) out[i] += bus[i];
    }
    m_Master.Process(out);
}

void AudioMixer::Mix(std::span<float> stereo) {
    for (float& sample : stereo) {
        if (m_Used == m_Block.size()) {
            MixBlock(m_Block);
            m_Used = 0;
        }
        sample = m_Block[m_Used++];
    }
}

} // namespace Engine
