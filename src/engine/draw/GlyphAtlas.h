#pragma once

#include "engine/draw/FontFace.h"
#include "engine/draw/Texture.h"

#include <unordered_map>

namespace Engine {

// Glyphs drawn at exactly the size they have on the screen. When the texture is full a new one is begun: texts laid out
// before keep theirs for as long as they need it, so nothing has to be laid out again.
class GlyphAtlas {
public:
    struct Entry {
        Float4 Uv; // width, height, x, y
        Int2 Size, Offset;
    };
    static GlyphAtlas& Instance();

    Entry Find(const FontFace& face, uint32_t glyph, const GlyphStyle& style);
    const std::shared_ptr<Engine::Texture>& Texture() const { return m_Texture; }

private:
    struct Key {
        const FontFace* Face;
        uint32_t Glyph;
        uint16_t Size, Outline;
        uint8_t Shift;
        bool Slanted;
        friend bool operator==(const Key&, const Key&) = default;
    };
    struct Hash {
        size_t operator()(const Key& key) const;
    };
    struct Shelf {
        int Y, Height, Used;
    };

    GlyphAtlas() { Restart(); }
    void Restart();
    bool Reserve(Int2 size, Int2& at);

    std::shared_ptr<Engine::Texture> m_Texture;
    std::unordered_map<Key, Entry, Hash> m_Entries;
    std::vector<Shelf> m_Shelves;
};

} // namespace Engine
