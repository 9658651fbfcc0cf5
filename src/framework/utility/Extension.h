#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Math.h"
#include "engine/core/Random.h"
#include "engine/scene/Object.h"

#include <ranges>
#include <string>

// Small questions to plain values.
namespace KorvaneFramework::Runtime::Extension {

// The value of a key, or an empty one. Never adds.
template <class Map> typename Map::mapped_type Get(const Map& map, const typename Map::key_type& key) {
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type{} : found->second;
}

// Counts on, from 0.
template <class Map> void Append(Map& counters, const typename Map::key_type& key, typename Map::mapped_type value) {
    counters[key] += value;
}

// Those of a list of pointers that are a TResult, in their order.
template <class TResult> auto TakeWhileType(auto& source) {
    return source | std::views::transform([](const auto& item) { return dynamic_cast<TResult*>(&*item); }) |
           std::views::filter([](const TResult* item) { return item != nullptr; });
}

// Both ends belong to a range.
inline bool IsInRange(Engine::Int2 range, float value) {
    return static_cast<float>(range.X) <= value && value <= static_cast<float>(range.Y);
}
inline bool IsInRange(Engine::Int2 range, int value) { return range.X <= value && value <= range.Y; }
inline bool IsInRange(Engine::Float2 range, float value) { return range.X <= value && value <= range.Y; }

int Random(Engine::Int2 range); // both ends possible
float Random(Engine::Float2 range);
// The same by a number that has been drawn already: a percentage of the way, or any from 0 on.
int Random(Engine::Int2 range, int random);
float Random(Engine::Float2 range, int random);
template <class List> auto& GetRandom(List& list, int randomValue) {
    return list.at(static_cast<std::size_t>(randomValue) % list.size());
}

// Whether d2 lies on an earlier day than d1, yesterday or long ago.
bool IsYesterday(Engine::DateTime d1, Engine::DateTime d2);
Engine::DateTime DateTimeParseYYYY_MM_DD(const std::string& text); // throws what isn't a day

std::string ToHex(Engine::Color color); // "#ff8000", for markup

void IphoneXAdapt(Engine::RectTransform& element, float offset); // to the right, out of a notch at the side

} // namespace KorvaneFramework::Runtime::Extension

namespace KorvaneFramework::Runtime::EngineExtension {

template <class T> T& GetOrAddComponent(Engine::Object& sceneObject) { return sceneObject.GetOrAdd<T>(); }

} // namespace KorvaneFramework::Runtime::EngineExtension

// Chance inside of battle loops, drawn from the loop's own numbers.
namespace KorvaneFramework::Runtime::EcsExtension {

inline bool IntProbability(Engine::Random& random, int value) { return random.Percent(value); }
bool FloatProbability(Engine::Random& random, double value); // finer than percentages

} // namespace KorvaneFramework::Runtime::EcsExtension
