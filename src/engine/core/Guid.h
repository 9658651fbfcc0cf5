#pragma once

#include <string>

namespace Engine {

// A new identity, "97a1f4c5-57f3-43c5-b433-0429d0538fae". Never the same, whatever the program's random numbers do.
std::string NewGuid();

} // namespace Engine
