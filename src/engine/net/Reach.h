#pragma once

#include <string>

namespace Engine {

// Which hosts the game talks to at all: others only while somebody plays in a window. What they answer is never twice
// the same, so scripts, tests and tools do without.
struct Reach {
    static inline bool OnlyThisMachine = true;
    static bool IsThisMachine(std::string host);
    static bool Allows(const std::string& host) { return !OnlyThisMachine || IsThisMachine(host); }
};

} // namespace Engine
