#include "workshop/AtlasWriter.h"
#include "workshop/Bake.h"
#include "workshop/Particles.h"
#include "workshop/Puppet.h"
#include "workshop/Sprites.h"

#include <nlohmann/json.hpp>
#include <tbb/parallel_for.h>

namespace Workshop {
namespace {

constexpr float ArtPixels = 17;                // a world unit, as the battle's tables count them
constexpr float PixelsPerUnit = 5 * ArtPixels; // as drawn
constexpr float EffectPixelsPerUnit = 60;      // effects are larger and soon gone

Engine::Float2 ArtSize(const Picture& picture, float pixelsPerUnit) {
    return Engine::Float2{static_cast<float>(picture.Size.X), static_cast<float>(picture.Size.Y)} *
           (ArtPixels / pixelsPerUnit);
}

std::string FrameName(const std::string& name, size_t frame) { return name + "/" + std::to_string(frame); }

nlohmann::json AddPuppets(const Puppets& puppets, std::vector<AtlasSprite>& sprites) {
    nlohmann::json animators = nlohmann::json::array();
    for (const std::string& name : puppets.Names()) {
        const Figure figure = puppets.Draw(name, PixelsPerUnit);
        for (size_t i = 0; i < figure.Frames.size(); i++)
            sprites.push_back({FrameName(name, i), figure.Frames[i], ArtSize(figure.Frames[i], PixelsPerUnit), {}});

        nlohmann::json animations = nlohmann::json::array();
        for (const Animation& animation : figure.Animations) {
            nlohmann::json frames = nlohmann::json::array();
            for (const int frame : animation.Frames) frames.push_back(FrameName(name, frame));
            animations.push_back({{"Id", animations.size()},
                                  {"AnimationName", animation.Name},
                                  {"Samples", animation.Samples},
                                  {"WrapMode", animation.Loop ? "Loop" : "Once"},
                                  {"SpriteAnimationData", {{"Sprites", frames}}}});
        }
        animators.push_back({{"Id", animators.size()}, {"Name", name}, {"Animations", animations}});
    }
    return animators;
}

nlohmann::json AddParticles(const std::vector<Particle>& particles, std::vector<AtlasSprite>& sprites) {
    nlohmann::json database = nlohmann::json::array();
    for (const Particle& particle : particles) {
        std::vector<Picture> frames(particle.Frames.size());
        tbb::parallel_for(size_t{0}, frames.size(), [&](size_t i) {
            frames[i] = DrawStanding(particle.Frames[i], {260, 340}, EffectPixelsPerUnit / DrawnPerUnit);
        });
        nlohmann::json names = nlohmann::json::array();
        for (size_t i = 0; i < frames.size(); i++) {
            names.push_back(FrameName(particle.Name, i));
            sprites.push_back({names.back(), frames[i], ArtSize(frames[i], EffectPixelsPerUnit), {}});
        }
        database.push_back({{"Id", database.size()},
                            {"Label", particle.Name},
                            {"Loop", particle.Loop},
                            {"LifeTime", particle.Life},
                            {"Interval", particle.Interval},
                            {"Sprites", names}});
    }
    return database;
}

void BakeBattle(const fs::path& content, const fs::path& folder) {
    const fs::path art = content / "art";
    const Shapes shapes({art / "shapes", art / "battle"});
    std::vector<AtlasSprite> sprites = DrawSprites(shapes, PixelsPerUnit / DrawnPerUnit, Origin::Foot);
    for (AtlasSprite& sprite : sprites) sprite.Size = sprite.Size * (ArtPixels / DrawnPerUnit);
    const nlohmann::json particles = AddParticles(ReadParticles(art / "battle" / "particles.xml", shapes), sprites);
    const nlohmann::json animators = AddPuppets(Puppets(art), sprites);
    WriteAtlas(folder, "battle", sprites, ArtPixels);
    WriteFile(folder / "Atlas" / "animators.json", animators.dump(1));
    WriteFile(folder / "Atlas" / "particles.json", particles.dump(1));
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
