#pragma once

#include <string>
#include <string_view>

namespace Engine {

// "$gold" becomes what content/style.json says for "gold"; other texts stay as they are.
std::string StyleValue(std::string_view text);

} // namespace Engine
