#pragma once

#include "engine/core/Math.h"

#include <ostream>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Object;

// The scene as someone finds it who looks at the screen.
namespace Elements {

// "TipDialog/Close": the name of an object anywhere and the way down from there. All that fit, in drawing order.
std::vector<Object*> Find(std::string_view path);

Rect PlaceOf(Object& object); // on the canvas; what has no rectangle is a point
bool IsVisible(Object& object);
std::string TextOf(const Object& object);      // its own or the first one in it, without markup
std::string WholeTextOf(const Object& object); // its own, also while letters still come; on one line

// One line an object: name, types, text, lower left corner and size. What is switched off has no place and no children.
void Print(Object& tree, std::ostream& out);

} // namespace Elements
} // namespace Engine
