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
// Throws what is wrong, and in which line.
void ReadJson(const Type& type, void* value, std::string_view text);

template <class T> T FromJson(std::string_view text) {
    T value{};
    ReadJson(TypeOf<T>(), &value, text);
    return value;
}

// Files load as assets of the type that they are named after, Config/Common/UnitDatabase.json, or that they name
// themselves: {"Class": "LevelDataConfig", …}

} // namespace Engine
