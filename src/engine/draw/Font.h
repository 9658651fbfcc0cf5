#pragma once

#include "engine/draw/Painter.h"
#include "engine/reflect/Reflect.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

enum class FontStyle { Normal, Bold, Italic, BoldAndItalic };
ENUM_NAMES(FontStyle, Normal, Bold, Italic, BoldAndItalic)
enum class TextAlign { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
ENUM_NAMES(TextAlign, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

struct TextStyle {
    std::string Font = "normal"; // a row of content/fonts.json
    float Size = 36;
    FontStyle Style = FontStyle::Normal;
    float LineSpacing = 1;
    TextAlign Align = TextAlign::Center;
    bool Wrap = true;
    bool RichText = true; // <b>, <i>, <size=32>, <color=#C28850>
    bool BestFit = false; // shrinks the size, down to MinSize, until the text fits its box
    float MinSize = 28;
    Engine::Color Color = White;
    Engine::Color OutlineColor{0, 0, 0, 0};
    float OutlineWidth = 0;
    Engine::Color ShadowColor{0, 0, 0, 0};
    Float2 ShadowOffset{0, -3};

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// A shaped text, in the units of its style, origin at the lower left corner of its box.
struct TextLayout {
    struct Quad {
        Rect Place;
        Float4 Uv;
        Engine::Color Color;
        int Letter; // index of the visible character it belongs to, for texts that are typed out
    };
    std::vector<Quad> Quads; // shadows first, then outlines, then letters
    Float2 Size;             // what the text takes
    float FontSize = 0;      // after best fit
    int Lines = 0, Letters = 0;
    bool IsWhole = true; // else letters are missing that are still on their way
    std::shared_ptr<Texture> Glyphs;
};

// pixelsPerUnit: how many screen pixels one unit takes, so that letters are drawn crisp at any window size.
TextLayout LayoutText(std::string_view text, const TextStyle& style, Float2 box, float pixelsPerUnit);

} // namespace Engine
