#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Math.h"

#include <string>

// Small questions to plain values.
namespace KorvaneFramework::Runtime::Extension {

// The value of a key, or an empty one. Never adds.
template <class Map> typename Map::mapped_type Get(const Map& map, const typename Map::key_type& key) {
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type{} : found->second;
}

// Both ends belong to a range.
inline bool IsInRange(Engine::Int2 range, float value) {
    return static_cast<float>(range.X) <= value && value <= static_cast<float>(range.Y);
}
inline bool IsInRange(Engine::Int2 range, int value) { return range.X <= value && value <= range.Y; }
inline bool IsInRange(Engine::Float2 range, float value) { return range.X <= value && value <= range.Y; }

int Random(Engine::Int2 range); // both ends possible
float Random(Engine::Float2 range);

// Whether d2 lies on an earlier day than d1, yesterday or long ago.
bool IsYesterday(Engine::DateTime d1, Engine::DateTime d2);

std::string ToHex(Engine::Color color); // "#ff8000", for markup

} // namespace KorvaneFramework::Runtime::Extension
