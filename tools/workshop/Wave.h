/*
 * Holds sound as two channels of floats; Size asks only Left, so both must stay equally long.
 */
#pragma once

#include <cstddef>
#include <filesystem>
#include <vector>

namespace Workshop {

constexpr int SampleRate = 44100;

struct Wave {
    std::vector<float> Left, Right;

    std::size_t Size() const { return Left.size(); }
    void Resize(std::size_t size) { Left.resize(size), Right.resize(size); }
};

void WriteWave(const Wave& wave, const std::filesystem::path& file);

} // namespace Workshop
