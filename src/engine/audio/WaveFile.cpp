/*
 * Builds a whole 16-bit PCM WAVE file in memory: a 44-byte header, then the samples as they lie in
 * memory.
 */
#include "engine/audio/WaveFile.h"

namespace Engine {

std::string WaveFile(std::span<const int16_t> samples, int channels, int rate) {
    std::string bytes;
    const auto add = [&](auto value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof value); };
    const auto size = static_cast<uint32_t>(samples.size_bytes());
    const int frame = channels * 2;
    bytes.reserve(size + 44);
    bytes += "RIFF";
    // Leaves out the eight bytes of "RIFF" and this size itself: 44 - 8 = 36.
    add(size + 36);
    bytes += "WAVEfmt ";
    add(uint32_t{16}), add(uint16_t{1}), add(static_cast<uint16_t>(channels)), add(static_cast<uint32_t>(rate));
    add(static_cast<uint32_t>(rate * frame)), add(static_cast<uint16_t>(frame)), add(uint16_t{16});
    bytes += "data";
    add(size);
    bytes.append(reinterpret_cast<const char*>(samples.data()), size);
    return bytes;
}

} // namespace Engine
