#pragma once

#include "engine/core/Random.h"
#include "engine/reflect/Enum.h"

#include <cstdint>
#include <span>
#include <utility>
#include <vector>

namespace Engine {
enum class FillMethod;
enum class FillOrigin;
} // namespace Engine

// Chance outside of battle loops, drawn from Engine::Random::Shared(). Main thread only.
namespace KorvaneFramework::Runtime::Utility::Random {

void SetSeed(uint32_t seed);

// From 0 or minValue, without maxValue. An empty range throws. Mixed types don't compile: say which one you mean.
int GetRandom(int maxValue);
int64_t GetRandom(int64_t maxValue);
int GetRandom(int minValue, int maxValue);
float GetRandom(float minValue, float maxValue);
int GetRandomInclusive(int minValue, int maxValue);
int64_t GetRandomInclusive(int64_t minValue, int64_t maxValue); // the last value only where the range is a single one
int GetRandomInRange(int value1, int value2);                   // from the smaller one, without the larger
float GetRandomInRange(float value1, float value2);
double GetRandomDouble(); // [0, 1)
void GetRandomBytes(std::span<uint8_t> buffer);
Engine::FillOrigin GetRandomFillOrigin(Engine::FillMethod fillMethod); // where a filled image may begin

bool Probability(int percent);        // 1: one time in a hundred
bool Probability(double probability); // 1.0: always

// A hundred percentages that stay as they are until they are drawn anew, for what must look the same twice.
void RandomSequence();
int GetSequenceValue(int index); // any index; they come round again

// Each member has one chance.
template <class E>
requires std::is_enum_v<E> E GetRandom() {
    const auto members = Engine::EnumValues<E>();
    return members[static_cast<std::size_t>(GetRandom(static_cast<int>(members.size())))];
}

template <class List> auto& GetRandom(List& list) {
    return list.at(static_cast<std::size_t>(GetRandom(static_cast<int>(list.size()))));
}

// By whole weights of 0 or more. When all are 0 it's the last one.
template <class List, class Weight> auto& GetRandom(List& list, Weight getWeight) {
    int total = 0;
    for (auto& item : list) total += getWeight(item);
    int drawn = total > 0 ? GetRandom(total) : 0;
    for (auto& item : list) {
        const int weight = getWeight(item);
        if (drawn < weight) return item;
        drawn -= weight;
    }
    return list.at(list.size() - 1);
}

template <class Array> void RealRandomArray(Array& array, std::size_t length) { // shuffles so many from the front
    for (std::size_t last = length; last-- > 1;)
        std::swap(array[last], array[static_cast<std::size_t>(GetRandom(static_cast<int>(last) + 1))]);
}
template <class List> void RealRandomList(List& list) { RealRandomArray(list, list.size()); }

} // namespace KorvaneFramework::Runtime::Utility::Random
