#pragma once

#include <string_view>

namespace Engine {

class RectTransform;

// The attributes that place an element on the screen, as Template describes them.
namespace RectMarkup {

int Order(std::string_view name); // apply lower ones first; 0 for other attributes
bool Set(RectTransform& rect, std::string_view name, std::string_view value); // false when the value makes no sense

} // namespace RectMarkup
} // namespace Engine
