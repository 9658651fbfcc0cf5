#include "engine/ecs/LoopBody.h"

#include <array>

namespace Engine {
namespace {

// A draw changes the state by shifts and exclusive ors only, so any number of draws is one matrix of bits: the images
// of the 32 single bits.
using Draws = std::array<uint32_t, 32>;

uint32_t Apply(const Draws& draws, uint32_t state) {
    uint32_t result = 0;
    for (int bit = 0; bit < 32; ++bit)
        if (state >> bit & 1) result ^= draws[bit];
    return result;
}

std::array<Draws, 31> PowersOfTwo() {
    std::array<Draws, 31> powers;
    for (int bit = 0; bit < 32; ++bit) powers[0][bit] = NextState(1u << bit);
    for (size_t power = 1; power < powers.size(); ++power)
        for (int bit = 0; bit < 32; ++bit) powers[power][bit] = Apply(powers[power - 1], powers[power - 1][bit]);
    return powers;
}

} // namespace

uint32_t StateAfter(uint32_t state, int draws) {
    static const std::array<Draws, 31> powers = PowersOfTwo();
    for (int power = 0; draws >> power; ++power)
        if (draws >> power & 1) state = Apply(powers[power], state);
    return state;
}

} // namespace Engine
