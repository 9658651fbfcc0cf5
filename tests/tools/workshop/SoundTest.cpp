/*
 * Renders sounds and tunes from recipes written as text and measures the waves. Lines turns text
 * into numbered lines of words; Play feeds them to layers, while the music tests hand them to
 * RenderTune. The waves are then judged by pitch, loudness, length or single samples, and faulty
 * recipes by what they throw.
 */
#include "workshop/Master.h"
#include "workshop/Tune.h"

#include "engine/core/Math.h"

#include <gtest/gtest.h>

#include <sstream>

namespace Workshop {
namespace {

// Empty lines are kept as lines without words, so that the numbers, which start at 1, still match
// the text in error messages.
std::vector<Line> Lines(const std::string& text) {
    std::vector<Line> lines;
    std::istringstream stream(text);
    for (std::string one; std::getline(stream, one);) {
        std::istringstream words(one);
        Line line{"test", static_cast<int>(lines.size()) + 1, {}};
        for (std::string word; words >> word;) line.Words.push_back(word);
        lines.push_back(std::move(line));
    }
    return lines;
}

Wave Play(const std::string& recipe) {
    Wave wave;
    // A fixed seed makes noise the same in each run.
    Engine::Random random(3);
    for (const Line& line : Lines(recipe)) Layer(line).Play(wave, 0, 1, 0, 1, random);
    return wave;
}

// How many hundredths of a semitone the strongest tone near a frequency is off.
int CentsOff(const Wave& wave, float frequency) {
    double strongest = 0;
    int off = 0;
    // Tries 41 tones, 3 cents apart, around the frequency. There are 1200 cents in an octave, so
    // 60 is half a semitone. A tone further off than that isn't found, only the best match within
    // the range.
    for (int cents = -60; cents <= 60; cents += 3) {
        const double step = 2 * Engine::Pi * frequency * std::exp2(cents / 1200.0) / SampleRate;
        // Comparing with both cosine and sine makes the strength independent of where in its swing
        // the tone begins.
        double real = 0, imaginary = 0;
        for (size_t i = 0; i < wave.Size(); ++i) {
            real += wave.Left[i] * std::cos(step * static_cast<double>(i));
            imaginary += wave.Left[i] * std::sin(step * static_cast<double>(i));
        }
        if (const double strength = real * real + imaginary * imaginary; strength > strongest)
            strongest = strength, off = cents;
    }
    return off;
}

TEST(Sounds, InstrumentsAreInTune) {
    for (const std::string source : {"sine", "saw", "fm", "pluck", "ring metal", "voice vowel a rough 0"})
        for (const int pitch : {220, 1047})
            EXPECT_NEAR(
                CentsOff(Play(source + " decay 2 for 0.5 pitch " + std::to_string(pitch)), static_cast<float>(pitch)),
                0, 3)
                << source << " at " << pitch;
}

TEST(Sounds, AreEquallyLoudUnlessToldOtherwise) {
    // Quiet is copied from drone before either is levelled; both start out the same and differ
    // only in what Level is told.
    Wave click = Play("noise decay 0.1"), drone = Play("saw pitch 200 for 1"), quiet = drone;
    Level(click, 0);
    Level(drone, 0);
    Level(quiet, -6);
    EXPECT_NEAR(Loudness(click), Loudness(drone), 0.1f);
    EXPECT_NEAR(Loudness(quiet), Loudness(drone) - 6, 0.1f);
}

TEST(Sounds, LoopsOfMusicHaveNoSeam) {
    const auto lines =
        Lines("tempo 120 2\ninstrument reed\nsine pitch 1 release 0.9\npart a\nreed C4 - E4 - G4 - C5 -\nplay a a");
    Wave loop = RenderTune(lines, true);
    AddRoom(loop, 1, 0.1f, true);
    // The part has 8 steps and is played twice. 120 times 2 makes 240 steps a minute, so 16 steps
    // last 4 seconds. Neither the long release nor the room may add to that.
    EXPECT_EQ(loop.Size(), static_cast<size_t>(SampleRate) * 4);
    // When the loop repeats, the first sample follows the last; a large jump between them would
    // click.
    EXPECT_LT(std::fabs(loop.Left.front() - loop.Left.back()), 0.1f);
    EXPECT_GT(std::fabs(loop.Left[2000] - RenderTune(lines, false).Left[2000]), 0.01f); // the last note still sounds
}

TEST(Sounds, APartCanVaryAnother) {
    const std::string band = "tempo 120 2\ninstrument reed\nsine pitch 1\ninstrument drum\nnoise decay 0.1\n"
                             "part verse\nreed A4 - - -\ndrum x . . .\n";
    const Wave both = RenderTune(Lines(band + "play verse"), true);
    // Quiet takes over the rows of verse and replaces only the drum's, with a rest. What is left
    // must equal the reed alone, sample by sample.
    const Wave varied = RenderTune(Lines(band + "part quiet verse\ndrum .\nplay quiet"), true);
    const Wave alone = RenderTune(Lines(band + "part quiet\nreed A4 - - -\nplay quiet"), true);
    // Shows that the drum can be heard at all; otherwise the next comparison would prove nothing.
    EXPECT_NE(varied.Left, both.Left);
    EXPECT_EQ(varied.Left, alone.Left);
}

TEST(Sounds, MistakesAreNamedWithTheirLine) {
    for (const char* wrong :
         {"trumpet pitch 3", "noise pitch", "noise pitch high", "noise low 3>", "ring gold", "voice vowel x"})
        EXPECT_THROW(Play(wrong), std::runtime_error) << wrong;
    // EXPECT_THROW doesn't look at the message, so it is caught by hand. The row with H4 is the
    // fifth line of the text.
    try {
        RenderTune(Lines("tempo 120 2\ninstrument reed\nsine pitch 1\npart a\nreed C4 H4\nplay a"), true);
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "test:5: 'H4' is no note");
    }
}

} // namespace
} // namespace Workshop
