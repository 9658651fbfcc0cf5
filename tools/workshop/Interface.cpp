#include "workshop/AtlasWriter.h"
#include "workshop/Bake.h"
#include "workshop/Lines.h"
#include "workshop/Puppet.h"
#include "workshop/Sprites.h"

#include <algorithm>

namespace Workshop {
namespace {

constexpr float PixelsPerCanvasUnit = 1.25f; // phones are 1080 to 1440 pixels wide for 1080 units

void AddFigure(const Puppets& puppets, const Line& line, const std::string& puppet, const std::string& name,
               std::vector<AtlasSprite>& sprites) {
    const bool isEarly = puppets.Get(puppet).IsEarly || line.Words.back() == "early";
    const int count = static_cast<int>(line.Float(3));
    const auto draw = [&](float scale) {
        return puppets.DrawAnimation(puppet, line[2], count, line.Float(4) * scale * PixelsPerCanvasUnit);
    };
    std::vector<Picture> frames = draw(1);
    if (line.Words.size() > 6) {
        const Area seen = Visible(frames.front());
        const float scale = std::min({1.0f, line.Float(5) * PixelsPerCanvasUnit / static_cast<float>(seen.Width),
                                      line.Float(6) * PixelsPerCanvasUnit / static_cast<float>(seen.Height)});
        if (scale < 1) frames = draw(scale);
        for (Picture& frame : frames) frame = Crop(frame, Visible(frame));
    }
    for (int i = 0; i < count; i++) {
        const Engine::Float2 pixels{static_cast<float>(frames[i].Size.X), static_cast<float>(frames[i].Size.Y)};
        sprites.push_back({count == 1 ? name : name + "_" + std::to_string(i + 1),
                           std::move(frames[i]),
                           pixels / PixelsPerCanvasUnit,
                           {},
                           0,
                           isEarly ? "early figures" : "figures"});
    }
}

// Lines of figures.txt: sprite, puppet, animation, how many frames of it, canvas units for a unit of the battlefield;
// then perhaps the width and height into which a single picture has to fit, without anything empty around it.
// The puppet * stands for all of them, in sprites named after them. A last word "early" does what it does in a puppet.
void AddFigures(const fs::path& art, const fs::path& file, std::vector<AtlasSprite>& sprites) {
    if (!fs::exists(file)) return;
    const Puppets puppets(art);
    for (const Line& line : ReadLines(file)) {
        if (line[1] != "*") {
            AddFigure(puppets, line, line[1], line[0], sprites);
            continue;
        }
        for (const std::string& puppet : puppets.Names()) AddFigure(puppets, line, puppet, line[0] + puppet, sprites);
    }
}

// Lines of battle.txt: how the names of battle pictures begin that the interface shows too, and the side of the square
// in which they lie aslant.
void AddBattlePictures(const fs::path& art, const fs::path& file, std::vector<AtlasSprite>& sprites) {
    if (!fs::exists(file)) return;
    for (const Line& line : ReadLines(file))
        for (Shapes::Sprite& source : Shapes({art / "shapes", art / "battle"}).Sprites()) {
            if (!source.Name.starts_with(line[0])) continue;
            const float side = line.Float(1), height = Numbers(source.Values.at("size")).at(1);
            const float scale = std::min(side * 1.2f / height, 2.0f);
            source.Elements = "<g transform=\"rotate(45) scale(" + std::to_string(scale) + ") translate(0," +
                              std::to_string(height / 2) + ")\">" + source.Elements + "</g>";
            source.Values["size"] = line[1] + " " + line[1];
            sprites.push_back(DrawSprite(source, PixelsPerCanvasUnit));
        }
}

// Each folder of content/art/atlases/ is an interface atlas of that name.
std::vector<Step> InterfaceSteps(const fs::path& content) {
    std::vector<Step> steps;
    const fs::path art = content / "art", atlases = art / "atlases";
    if (!fs::exists(atlases)) return steps;
    for (const fs::directory_entry& entry : fs::directory_iterator(atlases)) {
        const fs::path atlas = entry.path();
        std::vector<fs::path> sources = FilesBelow(atlas);
        const bool figures = fs::exists(atlas / "figures.txt"), battle = fs::exists(atlas / "battle.txt");
        for (const std::string_view folder : {"shapes", "battle", "puppets", "rigs", "motions"})
            if (folder == "shapes" || (folder == "battle" ? battle : figures))
                std::ranges::copy(FilesBelow(art / folder), std::back_inserter(sources));
        steps.push_back(
            {atlas.filename(), sources, [=](const fs::path& folder) {
                 std::vector<AtlasSprite> sprites = DrawSprites(Shapes({art / "shapes", atlas}), PixelsPerCanvasUnit);
                 AddFigures(art, atlas / "figures.txt", sprites);
                 AddBattlePictures(art, atlas / "battle.txt", sprites);
                 std::ranges::stable_sort(sprites, {}, &AtlasSprite::Group);
                 WriteAtlas(folder, atlas.filename(), sprites);
             }});
    }
    return steps;
}

const Maker interfaceMaker{InterfaceSteps};

} // namespace
} // namespace Workshop
