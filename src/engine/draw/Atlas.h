#pragma once

#include "engine/draw/Texture.h"
#include "engine/reflect/Reflect.h"

#include <string>
#include <string_view>

namespace Engine {

// One picture in an atlas. A uv rectangle is (width, height, x, y) in fractions of a page, sampled at
// (x + u·width, y + v·height); a negative width mirrors. The whole part of x names the texture's page.
struct Sprite {
    std::string Name;
    std::shared_ptr<Engine::Texture> Texture;
    Float4 Uv;
    Float2 Size;     // in canvas units for interface pictures, in art pixels (17 a world unit) for battle pictures
    Float4 Border;   // left, bottom, right, top: what a sliced image keeps unstretched, in the units of Size
    float Shift = 0; // of a battle picture's middle from its foot, to the right; as Size
    float PixelsPerUnit = 17;
};
REFLECT(Sprite)
using SpritePtr = std::shared_ptr<const Sprite>;

// Pictures by name. The workshop makes one atlas of each folder of content/art/atlases/ (and one of all battle art).
//
// An atlas is the file Atlas/<name>.atlas.json with its pages beside it:
//
//     { "pages": [["ui0.page", 2048, 1360], …],  written by SaveAtlasPage (AtlasPage.h); width and height in pixels
//       "layered": true,                         one texture holds all pages, which are of one size: they are drawn in
//                                                one call; may be absent
//       "pixelsPerUnit": 17,                     of Size, for battle art; may be absent
//       "sprites": { "icon_gold": [page, x, y, width, height, sizeX, sizeY, left, bottom, right, top],
//                    "zombie/0": [page, x, y, width, height, sizeX, sizeY, shift], … } }
//
// x, y is the lower left pixel of the picture, counted from the lower left corner of the page. width and height are
// pixels of the page; sizeX and sizeY are Sprite::Size; border and shift may be absent. Pages are drawn
// down to a quarter of their size, so pictures keep 4 empty pixels between one another and from the page's edge.
class SpriteAtlas {
public:
    static std::shared_ptr<SpriteAtlas> Load(std::string_view name); // nothing when there is none
    static SpritePtr Find(std::string_view sprite); // in any interface atlas; says once what isn't there
    static SpritePtr FindOptional(std::string_view sprite);

    SpritePtr GetSprite(std::string_view name) const;
    const std::vector<SpritePtr>& Sprites() const { return m_Sprites; }

private:
    std::vector<SpritePtr> m_Sprites; // by name
};

} // namespace Engine
