#pragma once

#include "engine/scene/Tween.h"

#include <string>

namespace Engine {

class CanvasGroup;
class Graphic;
class Text;

// For positions, sizes, fills and the like, see TweenField.
Tween TweenAlpha(Graphic& graphic, float to, float seconds);
Tween TweenAlpha(CanvasGroup& group, float to, float seconds);
Tween TweenMaterial(Graphic& graphic, std::string value, float to, float seconds); // a number of its own material
Tween TweenText(Text& text, std::string content, float seconds);                   // typed out letter by letter

} // namespace Engine
