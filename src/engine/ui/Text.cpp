/*
 * Lays out a text and turns the layout into a mesh of one quad per visible glyph. Measuring and
 * drawing share a small cache of layouts, and the mesh is rebuilt only when place, layout or
 * visible letters differ from the last time.
 */
#include "engine/ui/Text.h"

#include "engine/app/Screen.h"

namespace Engine {

const Text::Laid& Text::LaidOut(Float2 box, float pixelsPerUnit) const {
    TextStyle style = *this;
    if (!FontForAll.empty()) style.Font = FontForAll;
    style.Color = Color;
    style.Color.W = 1; // a fade must not lay the text out again
    style.Wrap = Wrap && box.X > 0;
    style.BestFit = BestFit && box.X > 0 && box.Y > 0;

    // Number 0 marks an empty slot, and the lowest number is the one made first, so empty slots
    // fill before a layout is replaced. A returned reference holds only until its slot is
    // overwritten.
    Laid* oldest = &m_Laid[0];
    for (Laid& laid : m_Laid) {
        if (laid.Number > 0 && laid.Box == box && laid.PixelsPerUnit == pixelsPerUnit && laid.Content == Content &&
            laid.Style == style && laid.Layout.IsWhole)
            return laid;
        if (laid.Number < oldest->Number) oldest = &laid;
    }
    *oldest = {Content, style, box, pixelsPerUnit, LayoutText(Content, style, box, pixelsPerUnit), ++m_LastNumber};
    return *oldest;
}

Float2 Text::PreferredSize(float width) const {
    // The height of 0 turns BestFit off while measuring, and a width of 0 or less turns off
    // wrapping as well.
    const Float2 size = LaidOut({std::max(width, 0.0f), 0}, Screen::PixelsPerUnit()).Layout.Size;
    return {std::ceil(size.X + 0.5f), std::ceil(size.Y)}; // rounded up, so that the text fits a box of this size
}

int Text::Letters() const { return LaidOut({}, Screen::PixelsPerUnit()).Layout.Letters; }

bool Text::Remake(Mesh& mesh, Rect rect, float pixelsPerUnit) {
    const Laid& laid = LaidOut(rect.Size(), pixelsPerUnit);
    const Shown shown{rect, laid.Number, VisibleLetters};
    if (m_Shown == shown) return false;
    m_Shown = shown;

    mesh.Clear();
    mesh.Texture = laid.Layout.Glyphs;
    for (const TextLayout::Quad& quad : laid.Layout.Quads) {
        // Hidden letters are skipped but stay in the layout, so the others don't shift as more
        // appear.
        if (VisibleLetters >= 0 && quad.Letter >= VisibleLetters) continue;
        const Rect place{rect.X + quad.Place.X, rect.Y + quad.Place.Y, quad.Place.Width, quad.Place.Height};
        mesh.AddQuad(place, quad.Uv, PackColor(quad.Color));
    }
    return true;
}

} // namespace Engine
