/*
 * Runs the mixer without a sound device: the tests pull one stereo frame after the other and judge
 * the numbers. Made-up tones go in as voices, and what comes out is measured by its peak and by
 * its largest step between two samples, since a sudden step is a click. Time passes only as frames
 * are mixed, so the seconds heard decide where in a clip a voice stands.
 */
#include "engine/audio/AudioMixer.h"

#include "engine/assets/Files.h"
#include "engine/core/Math.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <numeric>

namespace Engine {
namespace {

std::shared_ptr<AudioClip> Tone(float seconds, float height = 0.8f, float frequency = 220) {
    auto clip = std::make_shared<AudioClip>();
    const auto frames = static_cast<size_t>(seconds * AudioClip::Rate);
    for (size_t i = 0; i < frames; ++i) {
        const float time = static_cast<float>(i) / AudioClip::Rate;
        // Rises and falls within 1/200 of a second, so a tone's own ends don't count as clicks.
        const float edge = std::min({1.0f, time * 200, (seconds - time) * 200}); // clips begin and end in silence
        const auto sample = static_cast<int16_t>(std::sin(time * 2 * Pi * frequency) * 32767 * height * edge);
        clip->Samples.insert(clip->Samples.end(), {sample, sample});
    }
    return clip;
}

std::shared_ptr<AudioVoice> Voice(std::shared_ptr<const AudioClip> clip, AudioGroup group = AudioGroup::UISound) {
    auto voice = std::make_shared<AudioVoice>();
    voice->Clip = std::move(clip);
    voice->Group = group;
    return voice;
}

// Last is kept from one Hear to the next, so a step between two calls is noticed too. Only the
// left sample is looked at, which is enough for clips with equal sides.
struct Listener {
    AudioMixer Mixer;
    float Last = 0, Jump = 0, Peak = 0; // Jump: the largest step between two samples, heard as a click

    void Hear(float seconds) {
        Jump = Peak = 0;
        for (auto frames = static_cast<int>(seconds * AudioClip::Rate); frames > 0; --frames) {
            float sample[2];
            Mixer.Mix(sample);
            Jump = std::max(Jump, std::fabs(sample[0] - Last));
            Peak = std::max(Peak, std::fabs(sample[0]));
            Last = sample[0];
        }
    }
};

constexpr float LargestStep = 0.03f; // of the test tone at the ceiling of its group

TEST(AudioMixer, ChangesAndStopsWithoutClicks) {
    Listener ear;
    const auto voice = Voice(Tone(10));
    ear.Mixer.Play(voice);
    ear.Hear(0.1f);
    EXPECT_GT(ear.Peak, 0.5f);
    // The first tenth of a second gives a change time to fade and must be free of clicks; only the
    // second tells whether it has settled to sound or to complete silence. Seven changes and the
    // start take 1.5 seconds, so the tone of ten never ends by itself.
    const auto change = [&](const char* what, auto act, bool silent) {
        act();
        ear.Hear(0.1f);
        EXPECT_LT(ear.Jump, LargestStep) << what;
        ear.Hear(0.1f);
        EXPECT_EQ(ear.Peak == 0, silent) << what;
    };
    change(
        "quieter", [&] { voice->Volume = 0.2f; }, false);
    change(
        "louder", [&] { voice->Volume = 1; }, false);
    change(
        "group off", [&] { ear.Mixer.SetVolume(AudioGroup::UISound, 0); }, true);
    change(
        "group on", [&] { ear.Mixer.SetVolume(AudioGroup::UISound, 1); }, false);
    change(
        "all paused", [&] { ear.Mixer.SetPaused(true); }, true);
    change(
        "all on", [&] { ear.Mixer.SetPaused(false); }, false);
    change(
        "stopped", [&] { voice->Stopped = true; }, true);
}

TEST(AudioMixer, LoopsWithoutASeamAndEndsOthers) {
    Listener ear;
    auto whole = Tone(1.0f); // 220 whole waves
    // Overwrites the tone because its faded ends would hide a seam. Both samples of a frame share
    // one time, hence i / 2.
    for (size_t i = 0; i < whole->Samples.size(); ++i)
        whole->Samples[i] =
            static_cast<int16_t>(std::sin(static_cast<float>(i / 2) / AudioClip::Rate * 2 * Pi * 220) * 9000);
    const auto loop = Voice(whole, AudioGroup::Music);
    loop->Loop = true;
    ear.Mixer.Play(loop);
    ear.Hear(0.5f);
    // Runs from 0.5 to 1.5 seconds and so across the seam at 1, where the last wave has to meet
    // the first.
    ear.Hear(1);
    EXPECT_LT(ear.Jump, LargestStep / 2);
    EXPECT_GT(ear.Peak, 0.2f);
    // The pass under way is still played to its end at 2 seconds; by 2.5 all is silent.
    loop->Loop = false;
    ear.Hear(1);
    ear.Hear(0.1f);
    EXPECT_EQ(ear.Peak, 0);
}

// A second of the same 220 waves.
TEST(AudioMixer, APackedClipSoundsAndLoopsAsAWholeOne) {
    auto packed = std::make_shared<AudioClip>();
    // A file that can't be read becomes an empty text here and is caught by the check of the
    // frames below.
    packed->Packed = Files::Read(Files::AuthoredFolder().parent_path() / "tests/engine/audio/Tone.ogg").value_or("");
    packed->PackedFrames = AudioStream::CountFrames(packed->Packed);
    ASSERT_EQ(packed->Frames(), AudioClip::Rate);
    Listener ear;
    const auto loop = Voice(packed, AudioGroup::Music);
    loop->Loop = true;
    ear.Mixer.Play(loop);
    ear.Hear(0.5f);
    // Crosses the seam twice, at 1 and 2 seconds, so starting the packed stream over is tried more
    // than once.
    ear.Hear(2);
    EXPECT_LT(ear.Jump, LargestStep);
    EXPECT_GT(ear.Peak, 0.2f);
    loop->Loop = false;
    ear.Hear(1);
    ear.Hear(0.1f);
    EXPECT_EQ(ear.Peak, 0);
}

TEST(AudioMixer, ABattleStaysBelowItsCeilingAndLeavesTheMusicAlone) {
    Listener ear;
    const auto shot = Tone(0.4f);
    for (int frame = 0; frame < 60; ++frame) {
        // A shot lasts 12 of these frames, so about 120 sound together. Simply added up, they
        // would go far beyond the limit.
        for (int i = 0; i < 10; ++i) ear.Mixer.Play(Voice(shot, AudioGroup::Sound));
        ear.Hear(1 / 30.0f);
        EXPECT_LT(ear.Peak, 0.52f);
        EXPECT_LT(ear.Jump, 0.1f);
    }
}

// Shots fall on frames of the game, thirty a second, which must not be heard as a tone.
TEST(AudioMixer, ABattleDoesNotHumWithItsFrames) {
    AudioMixer mixer;
    // The shot fills about a third of a game frame. If all began at the frame's first sample,
    // nearly all loudness would fall into the first third; each third has to hold about as much as
    // the others, so the starts must be spread.
    const auto shot = Tone(0.011f, 0.2f, 900);
    constexpr int frame = AudioClip::Rate / 30, frames = 300;
    std::vector<float> loudness(frame); // at each moment of a frame
    for (int i = 0; i < frames; ++i) {
        mixer.Play(Voice(shot, AudioGroup::Sound));
        for (float& moment : loudness) {
            float sample[2];
            mixer.Mix(sample);
            // Squares are summed, since the samples themselves would cancel out.
            moment += sample[0] * sample[0];
        }
    }
    const auto third = [&](int part) {
        const auto from = loudness.begin() + part * frame / 3;
        return std::accumulate(from, from + frame / 3, 0.0f);
    };
    for (int part = 0; part < 3; ++part) EXPECT_NEAR(third(part) / (third(0) + third(1) + third(2)), 0.33f, 0.1f);
}

// While a murmur of a dozen goes on, each shot is heard alone.
TEST(AudioMixer, AFewShotsStandOutFromACrowd) {
    Listener ear;
    // A tone of height 0 takes part as a voice but adds no sound, so the peaks are those of the
    // shots alone. It lasts 20 seconds, longer than the 12 that are heard.
    const auto murmur = Tone(20, 0);
    for (int i = 0; i < 12; ++i) ear.Mixer.Play(Voice(murmur, AudioGroup::Sound));
    std::vector<float> peaks;
    for (int i = 0; i < 60; ++i) {
        ear.Mixer.Play(Voice(Tone(0.1f), AudioGroup::Sound));
        ear.Hear(0.2f);
        peaks.push_back(ear.Peak);
    }
    std::ranges::sort(peaks);
    // Sorted, 57 is near the loudest and 30 is the middle: a few shots must be more than twice as
    // loud as the usual one.
    EXPECT_GT(peaks[57], 2 * peaks[30]);
    EXPECT_GT(peaks[0], 0.1f * peaks[57]); // yet none is lost
}

// Builds a mono WAV of 16 bits at 22050 samples a second, all silence. The width of each field
// comes from the type given to add, so a plain int makes four bytes and int16_t two. Bytes are
// written in the machine's own order, which must be little-endian, as the format asks.
std::string Wave(int samples) {
    std::string bytes = "RIFF....WAVEfmt ";
    const auto add = [&](auto value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof value); };
    add(16), add(int16_t{1}), add(int16_t{1}), add(22050), add(44100), add(int16_t{2}), add(int16_t{16});
    bytes += "data";
    add(samples * 2);
    bytes.append(static_cast<size_t>(samples) * 2, 0);
    // The size leaves out the first 8 bytes. For 11025 samples that is 44 + 22050 - 8 = 22086, put
    // over the four dots.
    const int size = static_cast<int>(bytes.size()) - 8;
    std::memcpy(bytes.data() + 4, &size, 4);
    return bytes;
}

TEST(AudioClip, DecodesWithoutALoudspeaker) {
    const auto clip = AudioClip::Decode(Wave(11025));
    ASSERT_TRUE(clip);
    EXPECT_NEAR(clip->Length(), 0.5f, 0.001f);
    // Thirty bytes end inside the format block, before any sound. Wrong input gives an empty
    // result and no exception.
    for (const std::string& wrong : {std::string(), std::string("text, not sound"), Wave(100).substr(0, 30)})
        EXPECT_FALSE(AudioClip::Decode(wrong));
}

} // namespace
} // namespace Engine
