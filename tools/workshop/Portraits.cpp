/*
 * Makes one build step for each line of the portrait list, and each step draws one speaker with
 * all faces into an atlas. The steps only hold what they need; puppets are read and drawn when a
 * step runs.
 */
#include "workshop/AtlasWriter.h"
#include "workshop/Bake.h"
#include "workshop/Lines.h"
#include "workshop/Puppet.h"

#include <algorithm>

// Who speaks: each line of content/art/portraits.txt is an atlas of its own, so that only those who are there take up
// memory.

namespace Workshop {
namespace {

constexpr float CanvasUnits = 430, PixelsPerPortraitUnit = 1.4f; // for a unit of the battlefield

void WritePortrait(const fs::path& art, const Line& line, const fs::path& folder) {
    const std::string name = "face_" + line[0];
    // The first word is the puppet, the rest are its faces. The empty face goes first because
    // DrawPortraits cuts all pictures to the size of the first one.
    std::vector<std::string> faces{line.Words.begin() + 1, line.Words.end()};
    faces.insert(faces.begin(), "");
    std::vector<AtlasSprite> sprites;
    for (Picture& picture : Puppets(art).DrawPortraits(line[0], faces, CanvasUnits * PixelsPerPortraitUnit)) {
        const Engine::Float2 pixels{static_cast<float>(picture.Size.X), static_cast<float>(picture.Size.Y)};
        // Pictures come back in the order of the faces, so the number of sprites already made is
        // the index of this one.
        const std::string& face = faces[sprites.size()];
        sprites.push_back(
            {face.empty() ? name : name + "_" + face, std::move(picture), pixels / PixelsPerPortraitUnit, {}});
    }
    WriteAtlas(folder, name, sprites);
}

std::vector<Step> PortraitSteps(const fs::path& content) {
    const fs::path art = content / "art", list = art / "portraits.txt";
    if (!fs::exists(list)) return {};
    std::vector<fs::path> sources{list};
    for (const char* folder : {"shapes", "puppets", "rigs", "motions"})
        std::ranges::copy(FilesBelow(art / folder), std::back_inserter(sources));
    std::vector<Step> steps;
    // The lambda takes copies of the line and the path, as it outlives both.
    for (const Line& line : ReadLines(list))
        steps.push_back(
            {"portrait " + line[0], sources, [=](const fs::path& folder) { WritePortrait(art, line, folder); }});
    return steps;
}

const Maker portraitMaker{PortraitSteps};

} // namespace
} // namespace Workshop
