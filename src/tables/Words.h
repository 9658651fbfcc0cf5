#pragma once

#include <string>
#include <string_view>

namespace Dusktide {

// What the player reads, in his language, from the dictionary of scripts.
std::string Words(std::string_view key);

} // namespace Dusktide
