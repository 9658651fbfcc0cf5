#pragma once

#include "engine/draw/Font.h"
#include "engine/ui/Graphic.h"

#include <array>
#include <optional>

namespace Engine {

// A text. Its style's fields are its own: `text->Size = 48`. A box without width holds one line for each line break.
class Text : public Graphic, public TextStyle {
public:
    using Graphic::Color; // of the letters; its alpha fades outline and shadow too

    std::string Content;
    int VisibleLetters = -1; // for texts that are typed out; -1: all

    static inline std::string FontForAll; // in place of the texts' own, when the player prefers another

    Text() { RaycastTarget = false; }
    int Letters() const; // that can be shown one by one, markup left out
    Float2 PreferredSize(float width = -1) const override;

protected:
    bool Remake(Mesh& mesh, Rect rect, float pixelsPerUnit) override;
    Engine::Color Tint() const override { return {1, 1, 1, Color.W}; }
    bool OnWholePixels() const override { return true; }

private:
    struct Laid {
        std::string Content;
        TextStyle Style;
        Float2 Box;
        float PixelsPerUnit = 0;
        TextLayout Layout;
        int Number = 0; // tells one layout from the next
    };
    const Laid& LaidOut(Float2 box, float pixelsPerUnit) const;

    // A layout above asks for the wanted size with and without a width before the text is drawn: all three are kept.
    mutable std::array<Laid, 3> m_Laid;
    mutable int m_LastNumber = 0;
    struct Shown {
        Rect Place;
        int Number, Letters;
        bool operator==(const Shown&) const = default;
    };
    std::optional<Shown> m_Shown;
};
REFLECT_DERIVED(Text, Graphic, Content, Font, Size, Style, LineSpacing, Align, Wrap, RichText, BestFit, MinSize,
                OutlineColor, OutlineWidth, ShadowColor, ShadowOffset, VisibleLetters)

} // namespace Engine
