/*
 * Turns the numbers of one shared generator into ranges, fractions, bytes and chances. As all of
 * them draw from it, a seed repeats its results only while the calls keep their order and number;
 * one more draw shifts everything after it. The sequence is the exception: once drawn, it can be
 * read without another draw.
 */
#include "framework/utility/Random.h"

#include "engine/ui/Image.h"

#include <algorithm>
#include <stdexcept>

namespace KorvaneFramework::Runtime::Utility {
namespace {

std::vector<int> s_Sequence;

Engine::Random& Shared() { return Engine::Random::Shared(); }

// Multiplies a 32-bit number by the span and drops the low 32 bits: for 10 to 20, half of 2^32
// gives 10 + 5. The 64-bit limits allow a span as wide as all ints, and equal limits give min.
int Next(int64_t min, int64_t max) {
    if (min > max) throw std::out_of_range("a random number of an empty range");
    const auto span = static_cast<uint64_t>(max - min);
    return static_cast<int>(min + static_cast<int64_t>((Shared().Next() * span) >> 32));
}

} // namespace

void Random::SetSeed(uint32_t seed) { Shared() = Engine::Random(seed); }

int Random::GetRandom(int maxValue) { return Next(0, maxValue); }
int64_t Random::GetRandom(int64_t maxValue) {
    return static_cast<int64_t>(GetRandomDouble() * static_cast<double>(maxValue));
}
int Random::GetRandom(int minValue, int maxValue) { return Next(minValue, maxValue); }
float Random::GetRandom(float minValue, float maxValue) { return Shared().Float(minValue, maxValue); }
// Added in 64 bits, as INT_MAX + 1 would overflow an int.
int Random::GetRandomInclusive(int minValue, int maxValue) { return Next(minValue, int64_t{maxValue} + 1); }
int64_t Random::GetRandomInclusive(int64_t minValue, int64_t maxValue) {
    return minValue + GetRandom(maxValue - minValue);
}
int Random::GetRandomInRange(int value1, int value2) {
    return Next(std::min(value1, value2), std::max(value1, value2));
}
float Random::GetRandomInRange(float value1, float value2) {
    return GetRandom(std::min(value1, value2), std::max(value1, value2));
}

double Random::GetRandomDouble() {
    // Has its own statement because the order of two calls within one expression is open, and a
    // seed might then not repeat.
    const uint64_t high = Shared().Next();
    const uint64_t bits = high << 32 | Shared().Next();
    // Keeps 53 bits, as many as a double holds exactly, so the largest result is 1 - 2^-53 and
    // rounding can't reach 1.
    return static_cast<double>(bits >> 11) * 0x1p-53;
}

void Random::GetRandomBytes(std::span<uint8_t> buffer) {
    for (uint8_t& byte : buffer) byte = static_cast<uint8_t>(Shared().Next() >> 24);
}

Engine::FillOrigin Random::GetRandomFillOrigin(Engine::FillMethod fillMethod) {
    using enum Engine::FillOrigin;
    // The order matters: Horizontal picks from the first two edges, Vertical from the last two.
    constexpr Engine::FillOrigin edges[] = {Left, Right, Bottom, Top},
                                 corners[] = {BottomLeft, BottomRight, TopRight, TopLeft};
    switch (fillMethod) {
    case Engine::FillMethod::Horizontal:
        return edges[GetRandom(2)];
    case Engine::FillMethod::Vertical:
        return edges[2 + GetRandom(2)];
    case Engine::FillMethod::Radial90:
        return corners[GetRandom(4)];
    default:
        return edges[GetRandom(4)];
    }
}

// Draws 0 to 99, so 0 percent never holds and 100 always does.
bool Random::Probability(int percent) { return GetRandom(100) < percent; }
bool Random::Probability(double probability) { return GetRandomDouble() < probability; }

void Random::RandomSequence() {
    s_Sequence.resize(100);
    for (int& value : s_Sequence) value = GetRandom(100);
}

// The first use draws the sequence if nobody has; index 250 reads place 50.
int Random::GetSequenceValue(int index) {
    if (s_Sequence.empty()) RandomSequence();
    return s_Sequence.at(static_cast<std::size_t>(index) % s_Sequence.size());
}

} // namespace KorvaneFramework::Runtime::Utility
