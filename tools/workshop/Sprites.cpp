/*
 * Turns sprite elements into pictures for an atlas, along with their size, border and group.
 * DrawSprites collects them and has DrawSprite draw them in parallel.
 */
#include "workshop/Sprites.h"

#include <algorithm>
#include <stdexcept>
#include <tbb/parallel_for.h>

namespace Workshop {

AtlasSprite DrawSprite(const Shapes::Sprite& source, float pixelsPerUnit, Origin origin) {
    const auto value = [&](const char* name, const char* otherwise) {
        const auto found = source.Values.find(name);
        return found == source.Values.end() ? std::string(otherwise) : found->second;
    };
    const std::vector<float> size = Numbers(value("size", "")), border = Numbers(value("border", "0 0 0 0"));
    if (size.size() != 2 || border.size() != 4)
        throw std::runtime_error(source.Name + ": size takes 2 numbers, border 4");

    // Changes only the pixels: with detail 2 there are twice as many a unit, while the size stays
    // in units.
    pixelsPerUnit *= Numbers(value("detail", "1")).at(0);

    // Elements inherit this outline unless they set their own stroke.
    const std::string elements = std::string("<g stroke=\"") + Outline + "\" stroke-width=\"" + value("outline", "5") +
                                 "\">" + source.Elements + "</g>";
    // For Foot, 0,0 is the middle of the lower edge, otherwise the centre: a height of 100 spans
    // -100 to 0 or -50 to 50.
    AtlasSprite sprite{source.Name,
                       Render(elements,
                              {-size[0] / 2, origin == Origin::Foot ? -size[1] : -size[1] / 2, size[0], size[1]},
                              pixelsPerUnit),
                       {size[0], size[1]},
                       {}};
    std::ranges::copy(border, sprite.Border.begin());
    sprite.Group = source.File;
    return sprite;
}

std::vector<AtlasSprite> DrawSprites(const Shapes& shapes, float pixelsPerUnit, Origin origin) {
    const std::vector<Shapes::Sprite> sources = shapes.Sprites();
    std::vector<AtlasSprite> sprites(sources.size());
    // Each task writes only its own slot, so no lock is needed and the order stays that of the
    // sources.
    tbb::parallel_for(size_t{0}, sources.size(),
                      [&](size_t i) { sprites[i] = DrawSprite(sources[i], pixelsPerUnit, origin); });
    return sprites;
}

} // namespace Workshop
