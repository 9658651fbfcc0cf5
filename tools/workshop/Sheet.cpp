/*
 * Draws a chosen set of pictures and saves them together as one PNG for looking at. MakeSheet
 * picks a function by name; each of these returns pictures in rows, most of them broken up by
 * Wrap. Rows then lays them out on the ground colour, and the result is written.
 */
#include "workshop/Sheet.h"

#include "workshop/Bake.h"
#include "workshop/Lines.h"
#include "workshop/Particles.h"
#include "workshop/Puppet.h"
#include "workshop/Sprites.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

namespace Workshop {
namespace {

constexpr int Width = 1500, Gap = 12;
constexpr float SmallUnit = 36;         // pixels a unit that make most figures 60 pixels high
constexpr uint32_t Ground = 0xFF584A3E; // the road at night

// Pictures in rows, each row's pictures standing on one line.
Picture Rows(const std::vector<std::vector<Picture>>& rows) {
    // Starts with one Gap, and each row adds another, so there is one above, below and between the
    // rows.
    int width = 0, height = Gap;
    for (const std::vector<Picture>& row : rows) {
        int rowWidth = Gap, rowHeight = 0;
        for (const Picture& picture : row) {
            rowWidth += picture.Size.X + Gap;
            rowHeight = std::max(rowHeight, picture.Size.Y);
        }
        width = std::max(width, rowWidth);
        height += rowHeight + Gap;
    }
    Picture sheet({width, height});
    std::ranges::fill(sheet.Pixels, Ground);
    // Paste counts y from the lower edge, so the first row goes to the top by starting at the full
    // height. Rows 100 and 40 high make a sheet of 176, with their feet at 64 and 12.
    int y = height;
    for (const std::vector<Picture>& row : rows) {
        int rowHeight = 0, x = Gap;
        for (const Picture& picture : row) rowHeight = std::max(rowHeight, picture.Size.Y);
        y -= rowHeight + Gap;
        for (const Picture& picture : row) {
            Paste(sheet, picture, {x, y});
            x += picture.Size.X + Gap;
        }
    }
    return sheet;
}

// Fills rows of the given width.
std::vector<std::vector<Picture>> Wrap(std::vector<Picture> pictures, int width) {
    std::vector<std::vector<Picture>> rows;
    // Counts as full from the start, so that the first picture opens a row and rows.back() exists.
    // Of pictures 480 wide, three take 1476 of 1500 and the fourth begins a new row. One wider
    // than the sheet gets a row to itself.
    int used = width;
    for (Picture& picture : pictures) {
        used += picture.Size.X + Gap;
        if (used > width) rows.emplace_back(), used = picture.Size.X + Gap;
        rows.back().push_back(std::move(picture));
    }
    return rows;
}

std::vector<std::vector<Picture>> PuppetSheet(const Puppets& puppets, const std::string& name) {
    std::vector<std::vector<Picture>> rows;
    const Figure figure = puppets.Draw(name, 110);
    for (const Animation& animation : figure.Animations) {
        std::vector<Picture>& row = rows.emplace_back();
        // Copied, not moved, so that a frame number which comes up again still finds its picture.
        for (const int frame : animation.Frames) row.push_back(figure.Frames[frame]);
    }
    // Below the animations, all frames once more at the small size.
    rows.push_back(puppets.Draw(name, SmallUnit).Frames);
    return rows;
}

std::vector<std::vector<Picture>> AllPuppets(const Puppets& puppets) {
    std::vector<Picture> large, small;
    for (const std::string& name : puppets.Names()) {
        large.push_back(puppets.Draw(name, 110).Frames.front());
        small.push_back(puppets.Draw(name, SmallUnit).Frames.front());
    }
    // Wrapped apart, so the small figures begin on a row of their own below the large ones.
    std::vector<std::vector<Picture>> rows = Wrap(std::move(large), Width);
    std::ranges::move(Wrap(std::move(small), Width), std::back_inserter(rows));
    return rows;
}

std::vector<std::vector<Picture>> PortraitSheet(const fs::path& art) {
    const Puppets puppets(art);
    std::vector<Picture> pictures;
    for (const Line& line : ReadLines(art / "portraits.txt")) {
        std::vector<std::string> faces{line.Words.begin() + 1, line.Words.end()};
        // One entry goes in front of the faces in the line, so a line with only a name still asks
        // for a portrait.
        faces.insert(faces.begin(), "");
        std::ranges::move(puppets.DrawPortraits(line[0], faces, 160), std::back_inserter(pictures));
    }
    return Wrap(std::move(pictures), Width);
}

std::vector<std::vector<Picture>> SpriteSheet(const Shapes& shapes) {
    std::vector<Picture> pictures;
    for (AtlasSprite& sprite : DrawSprites(shapes, 1)) pictures.push_back(std::move(sprite.Picture));
    return Wrap(std::move(pictures), Width);
}

std::vector<std::vector<Picture>> BattleSheet(const fs::path& art) {
    const Shapes shapes({art / "shapes", art / "battle"});
    std::vector<Picture> pictures;
    for (AtlasSprite& sprite : DrawSprites(shapes, 1.2f, Origin::Foot)) pictures.push_back(std::move(sprite.Picture));
    return Wrap(std::move(pictures), Width);
}

std::vector<std::vector<Picture>> ParticleSheet(const fs::path& art) {
    const Shapes shapes({art / "shapes", art / "battle"});
    std::vector<Picture> pictures;
    for (const Particle& particle : ReadParticles(art / "battle" / "particles.xml", shapes))
        for (const std::string& frame : particle.Frames) pictures.push_back(DrawStanding(frame, {420, 360}, 0.5f));
    return Wrap(std::move(pictures), Width);
}

} // namespace

void MakeSheet(const fs::path& content, const std::string& name, const fs::path& png) {
    // The four fixed names come before a folder in "atlases" that is called the same. A name that
    // is neither is taken for a puppet.
    const fs::path art = content / "art", atlas = art / "atlases" / name;
    std::vector<std::vector<Picture>> rows;
    if (name == "puppets")
        rows = AllPuppets(Puppets(art));
    else if (name == "portraits")
        rows = PortraitSheet(art);
    else if (name == "battle")
        rows = BattleSheet(art);
    else if (name == "particles")
        rows = ParticleSheet(art);
    else if (fs::exists(atlas))
        rows = SpriteSheet(Shapes({art / "shapes", atlas}));
    else
        rows = PuppetSheet(Puppets(art), name);
    if (!Engine::SavePng(Rows(rows), png)) throw std::runtime_error("can't write " + png.string());
}

} // namespace Workshop
