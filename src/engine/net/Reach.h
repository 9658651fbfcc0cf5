#pragma once

#include <string>

namespace Engine {

// Which hosts the game talks to at all.
struct Reach {
    static inline bool OnlyThisMachine = false; // for scripts: what others answer is never twice the same
    static bool IsThisMachine(std::string host);
    static bool Allows(const std::string& host) { return !OnlyThisMachine || IsThisMachine(host); }
};

} // namespace Engine
