#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Engine {

enum class TextureFilter { Smooth, Point };

// Pictures on the graphics card: 8-bit RGBA with straight alpha, one page or several of the same size. Row 0 is the
// bottom row, so v grows with y. Pages upload when first drawn; without a graphics context they just hold their size.
class Texture {
public:
    Texture(Int2 size, int pages, TextureFilter filter = TextureFilter::Smooth);
    ~Texture();
    Texture(const Texture&) = delete;

    Int2 Size() const { return m_Size; }
    int Pages() const { return m_Pages; }
    void SetPixels(int page, Rect area, std::span<const uint32_t> rgba); // area in whole pixels
    unsigned Handle();

private:
    Int2 m_Size;
    int m_Pages;
    TextureFilter m_Filter;
    unsigned m_Handle = 0;
    struct Upload {
        int Page;
        Rect Area;
        std::vector<uint32_t> Pixels;
    };
    std::vector<Upload> m_Uploads;
};

// One picture in an atlas. A uv rectangle is (width, height, x, y) in fractions of a page, sampled at
// (x + u·width, y + v·height); a negative width mirrors. The whole part of x names the page.
struct Sprite {
    std::string Name;
    std::shared_ptr<Engine::Texture> Texture;
    Float4 Uv;
    Float2 Size;   // in canvas units for interface pictures, in art pixels (17 a world unit) for battle pictures
    Float4 Border; // left, bottom, right, top: what a sliced image keeps unstretched, in the units of Size
    float PixelsPerUnit = 17;
};
using SpritePtr = std::shared_ptr<const Sprite>;

// Pictures by name. The workshop makes one atlas of each folder of content/art/atlases/ (and one of all battle art).
class SpriteAtlas {
public:
    static std::shared_ptr<SpriteAtlas> Load(std::string_view name); // nothing when there is no such atlas
    static SpritePtr Find(std::string_view sprite);                  // in any interface atlas

    SpritePtr GetSprite(std::string_view name) const;
    const std::vector<SpritePtr>& Sprites() const { return m_Sprites; }

private:
    std::vector<SpritePtr> m_Sprites; // by name
};

} // namespace Engine
