#pragma once

#include <string_view>
#include <vector>

namespace Engine {

struct Type;

// "12, -3.5": nothing when any part is no number.
std::vector<float> ParseNumbers(std::string_view text);

// A value as an attribute says it: true, 0.5, "1,2", Horizontal, #FFCF4D, #00000080. False, and nothing changed, when
// it doesn't fit the type.
bool ReadMarkup(const Type& type, void* value, std::string_view text);

} // namespace Engine
