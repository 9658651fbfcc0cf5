#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Engine {

// How a glyph is drawn; all of it in pixels.
struct GlyphStyle {
    float Size = 0;
    float Outline = 0; // width of the rim; the glyph is filled together with it
    float Shift = 0;   // to the right, below one pixel
    bool Slanted = false;
};

// One byte a pixel, the bottom row first, with an empty pixel around.
struct GlyphPicture {
    Int2 Size;
    Int2 Offset; // of the lower left corner from the pen
    std::vector<uint8_t> Coverage;
};

// One font file. Those of a browser begin with the alphabets. The other signs of the game's texts are a file of their
// own, and so are rarer characters, in parts that come when one is needed.
class FontFace {
public:
    FontFace(const std::string& file, int index, bool embolden);
    ~FontFace();
    FontFace(const FontFace&) = delete;

    struct Glyph {
        uint32_t Index;
        float Advance; // all in font sizes
        Float2 Offset;
        uint32_t Byte; // where its character begins in the text
    };
    bool Has(char32_t character) const;
    const FontFace* PartOf(char32_t character) const; // itself when there is none, nothing while that is on its way
    void Shape(std::string_view text, std::vector<Glyph>& glyphs) const; // appends
    GlyphPicture Draw(uint32_t glyph, const GlyphStyle& style) const;
    float CapitalHeight() const { return m_CapitalHeight; } // in font sizes

private:
    struct Handles;
    std::unique_ptr<Handles> m_Handles;
    std::string m_File;
    mutable std::unordered_map<std::string, std::unique_ptr<FontFace>> m_Parts;
    float m_CapitalHeight = 0.7f;
    bool m_Embolden;
};

} // namespace Engine
