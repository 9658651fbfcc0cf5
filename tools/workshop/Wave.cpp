#include "workshop/Wave.h"

#include "workshop/Bake.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace Workshop {

void WriteWave(const Wave& wave, const std::filesystem::path& file) {
    std::string bytes;
    const auto add = [&](auto value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof value); };
    const auto size = static_cast<uint32_t>(wave.Size() * 4);
    bytes.reserve(size + 44);
    bytes += "RIFF";
    add(size + 36);
    bytes += "WAVEfmt ";
    add(uint32_t{16}), add(uint16_t{1}), add(uint16_t{2}), add(uint32_t{SampleRate}), add(uint32_t{SampleRate * 4});
    add(uint16_t{4}), add(uint16_t{16});
    bytes += "data";
    add(size);
    for (size_t i = 0; i < wave.Size(); ++i)
        for (const float sample : {wave.Left[i], wave.Right[i]})
            add(static_cast<int16_t>(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)));
    WriteFile(file, bytes);
}

} // namespace Workshop
