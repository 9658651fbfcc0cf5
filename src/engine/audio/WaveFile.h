#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace Engine {

// The bytes of a .wav file; samples of several channels take turns.
std::string WaveFile(std::span<const int16_t> samples, int channels, int rate);

} // namespace Engine
