#include "framework/utility/Random.h"

#include <algorithm>
#include <stdexcept>

namespace KorvaneFramework::Runtime::Utility {
namespace {

Engine::Random& Shared() { return Engine::Random::Shared(); }

int Next(int64_t min, int64_t max) {
    if (min > max) throw std::out_of_range("a random number of an empty range");
    const auto span = static_cast<uint64_t>(max - min);
    return static_cast<int>(min + static_cast<int64_t>((Shared().Next() * span) >> 32));
}

} // namespace

void Random::SetSeed(uint32_t seed) { Shared() = Engine::Random(seed); }

int Random::GetRandom(int maxValue) { return Next(0, maxValue); }
int Random::GetRandom(int minValue, int maxValue) { return Next(minValue, maxValue); }
float Random::GetRandom(float minValue, float maxValue) { return Shared().Float(minValue, maxValue); }
int Random::GetRandomInclusive(int minValue, int maxValue) { return Next(minValue, int64_t{maxValue} + 1); }
int Random::GetRandomInRange(int value1, int value2) {
    return Next(std::min(value1, value2), std::max(value1, value2));
}
float Random::GetRandomInRange(float value1, float value2) {
    return GetRandom(std::min(value1, value2), std::max(value1, value2));
}

double Random::GetRandomDouble() {
    const uint64_t high = Shared().Next();
    const uint64_t bits = high << 32 | Shared().Next();
    return static_cast<double>(bits >> 11) * 0x1p-53;
}

bool Random::Probability(int percent) { return GetRandom(100) < percent; }
bool Random::Probability(double probability) { return GetRandomDouble() < probability; }

} // namespace KorvaneFramework::Runtime::Utility
