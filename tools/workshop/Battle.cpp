#include "workshop/AtlasWriter.h"
#include "workshop/Bake.h"
#include "workshop/Particles.h"
#include "workshop/Puppet.h"
#include "workshop/Sprites.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <tbb/parallel_for.h>

namespace Workshop {
namespace {

using Engine::FloorToInt;

constexpr float ArtPixels = 17;     // a world unit, as the battle's tables count them
constexpr float Finest = 102;       // pixels for a world unit; more can't be seen on a phone
constexpr float EffectShare = 0.55f; // effects are large and soon gone, and make do with fewer pixels
constexpr Engine::Float2 MostParticle{420, 360}; // units of the drawings that an effect may take
constexpr int MostPages = 6;        // 126 MB on the graphics card, smaller copies included

Engine::Float2 ArtSize(const Picture& picture, float pixelsPerUnit) {
    return Engine::Float2{static_cast<float>(picture.Size.X), static_cast<float>(picture.Size.Y)} *
           (ArtPixels / pixelsPerUnit);
}

// A picture that stands in the middle of its lower edge, without what is empty on its sides.
AtlasSprite Trimmed(const std::string& name, const Picture& picture, float pixelsPerUnit) {
    const Area seen = Visible(picture);
    const Picture rest = Crop(picture, {seen.X, 0, std::max(seen.Width, 1), picture.Size.Y});
    const int shift = 2 * seen.X + rest.Size.X - picture.Size.X; // in halves of a pixel
    return {name, rest, ArtSize(rest, pixelsPerUnit), {}, static_cast<float>(shift) / 2 * ArtPixels / pixelsPerUnit};
}

std::string FrameName(const std::string& name, size_t frame) { return name + "/" + std::to_string(frame); }

nlohmann::json AddPuppets(const Puppets& puppets, float pixelsPerUnit, std::vector<AtlasSprite>& sprites) {
    nlohmann::json animators = nlohmann::json::array();
    for (const std::string& name : puppets.Names()) {
        if (puppets.Get(name).IsPortrait) continue;
        // A large figure has thick outlines and looks as sharp with fewer pixels.
        const float pixels = pixelsPerUnit / std::sqrt(std::max(1.0f, puppets.Get(name).Size));
        const Figure figure = puppets.Draw(name, pixels);
        for (size_t i = 0; i < figure.Frames.size(); i++)
            sprites.push_back(Trimmed(FrameName(name, i), figure.Frames[i], pixels));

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

nlohmann::json AddParticles(const std::vector<Particle>& particles, float pixelsPerUnit,
                            std::vector<AtlasSprite>& sprites) {
    nlohmann::json database = nlohmann::json::array();
    for (const Particle& particle : particles) {
        std::vector<Picture> frames(particle.Frames.size());
        tbb::parallel_for(size_t{0}, frames.size(), [&](size_t i) {
            frames[i] = DrawStanding(particle.Frames[i], MostParticle, pixelsPerUnit / DrawnPerUnit);
        });
        nlohmann::json names = nlohmann::json::array();
        for (size_t i = 0; i < frames.size(); i++) {
            names.push_back(FrameName(particle.Name, i));
            sprites.push_back(Trimmed(names.back(), frames[i], pixelsPerUnit));
        }
        database.push_back({{"Id", database.size()},
                            {"Label", particle.Name},
                            {"Loop", particle.Loop},
                            {"LifeTime", particle.Life},
                            {"Interval", particle.Interval},
                            {"Sound", particle.Sound},
                            {"Sprites", names}});
    }
    return database;
}

struct BattleArt {
    std::vector<AtlasSprite> Sprites;
    nlohmann::json Animators, Particles;
};

BattleArt DrawBattle(const fs::path& art, float pixelsPerUnit) {
    BattleArt battle;
    const Shapes shapes({art / "shapes", art / "battle"});
    battle.Sprites = DrawSprites(shapes, pixelsPerUnit / DrawnPerUnit, Origin::Foot);
    for (AtlasSprite& sprite : battle.Sprites) sprite.Size = sprite.Size * (ArtPixels / DrawnPerUnit);
    const std::vector<Particle> particles = ReadParticles(art / "battle" / "particles.xml", shapes);
    battle.Particles = AddParticles(particles, pixelsPerUnit * EffectShare, battle.Sprites);
    battle.Animators = AddPuppets(Puppets(art), pixelsPerUnit, battle.Sprites);
    return battle;
}

// The more there is to show, the fewer pixels everything gets: all of it always fits on the graphics card.
float FinestThatFits(const fs::path& art) {
    constexpr float sketch = Finest / 3;
    const BattleArt battle = DrawBattle(art, sketch);
    for (float pixelsPerUnit = Finest;; pixelsPerUnit *= 0.99f) {
        std::vector<Int2> sizes;
        for (const AtlasSprite& sprite : battle.Sprites) {
            const Int2 size = sprite.Picture.Size;
            sizes.push_back({FloorToInt(static_cast<float>(size.X) * pixelsPerUnit / sketch) + 1,
                             FloorToInt(static_cast<float>(size.Y) * pixelsPerUnit / sketch) + 1});
        }
        const std::vector<Slot> slots = Pack(sizes, {MostPage, MostPage});
        if (std::ranges::all_of(slots, [](const Slot& slot) { return slot.Page < MostPages; })) return pixelsPerUnit;
    }
}

void BakeBattle(const fs::path& art, const fs::path& folder) {
    const BattleArt battle = DrawBattle(art, FinestThatFits(art));
    WriteAtlas(folder, "battle", battle.Sprites, ArtPixels);
    const auto writeTable = [&](const char* name, const nlohmann::json& table) {
        WriteFile(folder / "Config" / "Common" / name, table.dump(1));
    };
    writeTable("SpriteSheetDatabase.json", {{"SpriteSheetAnimators", battle.Animators}});
    writeTable("EcsParticleDatabase.json", {{"SpriteSheetParticle", battle.Particles}});
}

std::vector<Step> BattleSteps(const fs::path& content) {
    std::vector<fs::path> sources;
    for (const char* part : {"puppets", "shapes", "rigs", "motions", "battle"})
        for (const fs::path& file : FilesBelow(content / "art" / part)) sources.push_back(file);
    return {{"battle", sources, [=](const fs::path& folder) { BakeBattle(content / "art", folder); }}};
}

const Maker battleMaker{BattleSteps};

} // namespace
} // namespace Workshop
