#pragma once

#include "engine/reflect/Reflect.h"

#include <string_view>

namespace Engine {

// Reads declared types from JSON. Fields that aren't there keep their defaults.
//
//     {
//       "Name": "Scrap yard", // comments are welcome
//       "Size": [12, 8],      "Tint": "#FFCF4D",
//       "Formula": {"Class": "PowerFormula", "Para": 1.2},
//       "Reward": 50
//     }
//
// What is held by a base names its class first. A variant takes the first of its types that fits.
//
// Throws what is wrong, and in which line. Texts from outside the game may have fields that the type lacks, nulls,
// which keep the default, and numbers where it wants a text or the other way round.
enum class JsonOrigin { Content, Outside };
void ReadJson(const Type& type, void* value, std::string_view text, JsonOrigin origin = JsonOrigin::Content);

template <class T> T FromJson(std::string_view text, JsonOrigin origin = JsonOrigin::Content) {
    T value{};
    ReadJson(TypeOf<T>(), &value, text, origin);
    return value;
}

// On one line, with all fields in order of declaration.
std::string WriteJson(const Type& type, const void* value);
template <class T> std::string ToJson(const T& value) { return WriteJson(TypeOf<T>(), &value); }

// Files load as assets of the type that they are named after, Config/Common/UnitDatabase.json, or that they name
// themselves: {"Class": "LevelDataConfig", …}

} // namespace Engine
