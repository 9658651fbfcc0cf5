/*
 * Draws each glyph once for a face, size and style, and keeps it in a square texture from which
 * texts are painted. Find looks the glyph up, and on a miss draws it, reserves room on a shelf and
 * writes its bytes there. When no room is left it begins a new texture and forgets the old
 * entries, so an entry belongs to the texture that is current right after its Find.
 */
#include "engine/draw/GlyphAtlas.h"

namespace Engine {
namespace {

constexpr int Side = 2048;

} // namespace

GlyphAtlas& GlyphAtlas::Instance() {
    static GlyphAtlas atlas;
    return atlas;
}

size_t GlyphAtlas::Hash::operator()(const Key& key) const {
    const uint64_t look = key.Glyph | uint64_t{key.Size} << 24 | uint64_t{key.Outline} << 40 |
                          uint64_t{key.Shift} << 56 | uint64_t{key.Slanted} << 60;
    // The shift of the address comes before the xor. Keys that mix to the same number are still
    // told apart by comparing all fields.
    return (look ^ reinterpret_cast<uintptr_t>(key.Face) >> 4) * 0x9E3779B97F4A7C15u >> 20;
}

void GlyphAtlas::Restart() {
    m_Texture = std::make_shared<Engine::Texture>(Int2{Side, Side}, 1, TextureFilter::Smooth, TextureKind::Glyphs);
    m_Entries.clear();
    m_Shelves.clear();
}

// Rows of glyphs of about the same height.
bool GlyphAtlas::Reserve(Int2 size, Int2& at) {
    // Rounded up to a multiple of 8, so that near heights share a shelf: 13 becomes 16, and so
    // does 16.
    const int height = (size.Y + 7) / 8 * 8;
    for (Shelf& shelf : m_Shelves) {
        if (shelf.Height != height || shelf.Used + size.X > Side) continue;
        at = {shelf.Used, shelf.Y};
        shelf.Used += size.X;
        return true;
    }
    const int top = m_Shelves.empty() ? 0 : m_Shelves.back().Y + m_Shelves.back().Height;
    if (top + height > Side) return false;
    m_Shelves.push_back({top, height, size.X});
    at = {0, top};
    return true;
}

GlyphAtlas::Entry GlyphAtlas::Find(const FontFace& face, uint32_t glyph, const GlyphStyle& style) {
    // Sizes count in sixteenths and shifts in eighths of a pixel. Sizes 12.5 and 12.53 both give
    // 200 and share the picture that was drawn first.
    const Key key{&face,
                  glyph,
                  static_cast<uint16_t>(style.Size * 16),
                  static_cast<uint16_t>(style.Outline * 16),
                  static_cast<uint8_t>(style.Shift * 8),
                  style.Slanted};
    const auto known = m_Entries.find(key);
    if (known != m_Entries.end()) return known->second;

    GlyphPicture picture = face.Draw(glyph, style);
    Entry entry{{}, picture.Size, picture.Offset};
    Int2 at;
    if (picture.Size != Int2{}) {
        if (!Reserve(picture.Size, at)) {
            Restart();
            Reserve(picture.Size, at);
        }
        const Rect area{static_cast<float>(at.X), static_cast<float>(at.Y), static_cast<float>(picture.Size.X),
                        static_cast<float>(picture.Size.Y)};
        // A picture 32 wide at x 512 gets the width 0.015625 and the x 0.25.
        entry.Uv = Float4{area.Width, area.Height, area.X, area.Y} * (1.0f / Side);
        m_Texture->SetBytes(0, area, std::move(picture.Coverage));
    }
    return m_Entries.emplace(key, entry).first->second;
}

} // namespace Engine
