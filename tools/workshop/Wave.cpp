/*
 * Turns a wave into 16-bit samples, left and right by turns, and writes them as a wave file.
 */
#include "workshop/Wave.h"

#include "engine/audio/WaveFile.h"
#include "workshop/Bake.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace Workshop {

void WriteWave(const Wave& wave, const std::filesystem::path& file) {
    // Sides that match exactly are stored once, as one channel.
    const bool isMono = wave.Left == wave.Right;
    std::vector<int16_t> samples;
    const auto add = [&](float sample) {
        // Without the clamp, loud sums would not fit into 16 bits.
        samples.push_back(static_cast<int16_t>(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)));
    };
    for (size_t i = 0; i < wave.Size(); ++i) {
        add(wave.Left[i]);
        if (!isMono) add(wave.Right[i]);
    }
    WriteFile(file, Engine::WaveFile(samples, isMono ? 1 : 2, SampleRate));
}

} // namespace Workshop
