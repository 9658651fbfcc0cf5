#pragma once

#include <cstdint>

namespace Engine {

// What stands in front of each value of a graph. Numbers without a size are written seven bits a byte, the lowest
// first. Names stand once, in a table at the start, and are mentioned by their index.
enum class GraphTag : std::uint8_t {
    Nothing,
    Integer, // its lowest bit is the sign
    Float,
    Double,
    Text,   // length, bytes
    Name,   // of an enumeration's member
    List,   // count, values. Also of sets and vectors; of a variant: its index and value
    Map,    // count, keys and values
    Record, // count, names and values
    Object, // name of the class, then as a record
    Shared, // its number, then as an object
    Again,  // the number of a shared object. It may stand before that in a field that nobody reads any more
};

inline constexpr int GraphDepth = 100; // of values within values

} // namespace Engine
