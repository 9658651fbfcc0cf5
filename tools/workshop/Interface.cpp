#include "workshop/AtlasWriter.h"
#include "workshop/Bake.h"
#include "workshop/Sprites.h"

namespace Workshop {
namespace {

constexpr float PixelsPerCanvasUnit = 1.5f; // a large phone is 1440 to 1600 pixels wide for 1080 units

// Each folder of content/art/atlases/ is an interface atlas of that name.
std::vector<Step> InterfaceSteps(const fs::path& content) {
    std::vector<Step> steps;
    const fs::path atlases = content / "art" / "atlases", shared = content / "art" / "shapes";
    if (!fs::exists(atlases)) return steps;
    for (const fs::directory_entry& entry : fs::directory_iterator(atlases)) {
        const std::string name = entry.path().filename();
        std::vector<fs::path> sources = FilesBelow(entry.path());
        for (const fs::path& file : FilesBelow(shared)) sources.push_back(file);
        steps.push_back(
            {name, sources, [=](const fs::path& folder) {
                 WriteAtlas(folder, name, DrawSprites(Shapes({shared, atlases / name}), PixelsPerCanvasUnit));
             }});
    }
    return steps;
}

const Maker maker{InterfaceSteps};

} // namespace
} // namespace Workshop
