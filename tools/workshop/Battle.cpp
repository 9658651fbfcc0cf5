#include "workshop/AtlasWriter.h"
#include "workshop/Bake.h"
#include "workshop/Puppet.h"

#include <nlohmann/json.hpp>

namespace Workshop {
namespace {

constexpr float ArtPixels = 17;                // a world unit, as the battle's tables count them
constexpr float PixelsPerUnit = 5 * ArtPixels; // as drawn; see docs/art.md for how this fits eighty units in memory

void BakeBattle(const fs::path& content, const fs::path& folder) {
    const Puppets puppets(content / "art");
    std::vector<AtlasSprite> sprites;
    nlohmann::json animators = nlohmann::json::array();
    for (const std::string& name : puppets.Names()) {
        const Figure figure = puppets.Draw(name, PixelsPerUnit);
        const auto frameName = [&](size_t frame) { return name + "/" + std::to_string(frame); };
        for (size_t i = 0; i < figure.Frames.size(); i++) {
            const Picture& frame = figure.Frames[i];
            const Engine::Float2 size{static_cast<float>(frame.Size.X), static_cast<float>(frame.Size.Y)};
            sprites.push_back({frameName(i), frame, size * (ArtPixels / PixelsPerUnit), {}});
        }
        nlohmann::json animations = nlohmann::json::array();
        for (const Animation& animation : figure.Animations) {
            nlohmann::json frames = nlohmann::json::array();
            for (const int frame : animation.Frames) frames.push_back(frameName(frame));
            animations.push_back({{"Id", animations.size()},
                                  {"AnimationName", animation.Name},
                                  {"Samples", animation.Samples},
                                  {"WrapMode", animation.Loop ? "Loop" : "Once"},
                                  {"SpriteAnimationData", {{"Sprites", frames}}}});
        }
        animators.push_back({{"Id", animators.size()}, {"Name", name}, {"Animations", animations}});
    }
    WriteAtlas(folder, "battle", sprites, ArtPixels);
    WriteFile(folder / "Atlas" / "animators.json", animators.dump(1));
}

std::vector<Step> BattleSteps(const fs::path& content) {
    std::vector<fs::path> sources;
    for (const char* part : {"puppets", "shapes", "rigs", "motions", "battle"})
        for (const fs::path& file : FilesBelow(content / "art" / part)) sources.push_back(file);
    return {{"battle", sources, [=](const fs::path& folder) { BakeBattle(content, folder); }}};
}

const Maker maker{BattleSteps};

} // namespace
} // namespace Workshop
