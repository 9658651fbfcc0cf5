#pragma once

#include "engine/core/Math.h"

#include <string_view>
#include <vector>

namespace Engine {

// A stretch of text in one look.
struct TextSpan {
    std::string_view Text;
    float Size;
    bool Bold, Slanted;
    Engine::Color Color;
};

// Takes <b>, <i>, <size=32> and <color=#C28850> out of a text. Any other tag, and an end without a beginning, is text.
void ParseMarkup(std::string_view text, const TextSpan& look, std::vector<TextSpan>& spans);

} // namespace Engine
