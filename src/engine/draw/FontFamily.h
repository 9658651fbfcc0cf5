#pragma once

#include "engine/draw/FontFace.h"

#include <unordered_map>

namespace Engine {

// A row of content/fonts.json: a regular and a bold face, and the family that has the characters these lack. Without a
// bold face the regular one is thickened; without a regular one everything is bold.
class FontFamily {
public:
    static FontFamily& Get(const std::string& name); // an unknown name gives "normal"

    struct Glyph : FontFace::Glyph {
        const FontFace* Face; // none while it is on its way
    };
    // The glyphs of one word, remembered: most texts are made of words that were shown before.
    const std::vector<Glyph>& Shape(std::string_view word, bool bold);
    bool CanShow(std::string_view text); // or some of it would be boxes
    float CapitalHeight() const { return Face(false).CapitalHeight(); }

private:
    const FontFace& Face(bool bold) const { return *m_Faces[bold || !m_Faces[0]]; }
    const FontFace* FaceOf(char32_t character, bool bold);

    std::unique_ptr<FontFace> m_Faces[2]; // regular, bold
    std::string m_Fallback;
    struct Hash {
        using is_transparent = void;
        size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    std::unordered_map<std::string, std::vector<Glyph>, Hash, std::equal_to<>> m_Words[2];
};

} // namespace Engine
