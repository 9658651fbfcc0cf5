/*
 * Draws everything a battle shows and bakes it into one layered atlas and two tables. DrawBattle
 * collects things, effects and figures in a single list of sprites, while AddParticles and
 * AddPuppets also describe their animations as JSON. The tables refer to sprites by the names that
 * FrameName builds, which are the keys of the atlas too. BakeBattle sorts the list by group, since
 * the packing goes by runs of equal groups, and then writes atlas and tables.
 */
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

constexpr float ArtPixels = 17; // a world unit, as the battle's tables count them
constexpr float Finest = 60;    // pixels for a world unit, as a tall screen shows it when the camera is far out
constexpr Engine::Float2 MostParticle{420, 360}; // units of the drawings that an effect may take

// The size no longer depends on how finely something was drawn: 120 pixels at 60 for a unit are
// two units, or 34 art pixels.
Engine::Float2 ArtSize(const Picture& picture, float pixelsPerUnit) {
    return Engine::Float2{static_cast<float>(picture.Size.X), static_cast<float>(picture.Size.Y)} *
           (ArtPixels / pixelsPerUnit);
}

// A picture that stands in the middle of its lower edge, without what is empty on its sides.
AtlasSprite Trimmed(const std::string& group, const std::string& name, const Picture& picture, float pixelsPerUnit) {
    // Only the sides are cut. The full height stays, so the lower edge is still where the picture
    // stands. At least one column is kept, even when nothing is visible.
    const Area seen = Visible(picture);
    const Picture rest = Crop(picture, {seen.X, 0, std::max(seen.Width, 1), picture.Size.Y});
    // How far the middle has moved, doubled to stay a whole number. If 50 pixels from the 30th on
    // are kept of 100, this is 60 + 50 - 100 = 10, so the new middle lies 5 pixels to the right of
    // the old one.
    const int shift = 2 * seen.X + rest.Size.X - picture.Size.X; // in halves of a pixel
    return {.Name = name,
            .Picture = rest,
            .Size = ArtSize(rest, pixelsPerUnit),
            .Shift = static_cast<float>(shift) / 2 * ArtPixels / pixelsPerUnit,
            .Group = group};
}

// What is seen together lies together, since a battle loads all pages that it meets, and a phone waits for them before
// the first one: the prison.
std::string GroupOfThings(const std::string& file) {
    // PackGroups looks for names that start with "early" and keeps them off the pages of all
    // others, so the word has to stay in front here and in GroupOf.
    if (file == "prison" || file == "weapons") return "early things";
    const bool isEverywhere = file == "emojis" || file == "marks" || file == "objects";
    return isEverywhere ? "everywhere" : "things " + file;
}

// Used for the atlas and for the tables alike, so that an animation finds its frames: the first of
// "rat" is "rat/0".
std::string FrameName(const std::string& name, size_t frame) { return name + "/" + std::to_string(frame); }

// The living fight beside the living, the dead beside the dead; costumes are worn now and then.
std::string GroupOf(const Puppet& puppet) {
    // An underscore in the name marks a costume. Each figure is a group of its own, and the kin
    // comes first in the name so that sorting brings relatives together.
    const bool isCostume = puppet.Name.find('_') != std::string::npos;
    if (puppet.IsEarly) return "early figures " + puppet.Name;
    return "figures " + puppet.Kin + (isCostume ? " costumes " : " ") + puppet.Name;
}

nlohmann::json AddPuppets(const Puppets& puppets, float pixelsPerUnit, std::vector<AtlasSprite>& sprites) {
    nlohmann::json animators = nlohmann::json::array();
    for (const std::string& name : puppets.Names()) {
        if (puppets.Get(name).IsPortrait) continue;
        // A large figure has thick outlines and looks as sharp with fewer pixels.
        const float pixels = pixelsPerUnit / std::sqrt(std::max(1.0f, puppets.Get(name).Size));
        // A figure of size 4 is drawn with half the pixels for a unit, one of size 1 or less with
        // all of them. Trimmed gets the same number, so the size in the battle stays right.
        const Figure figure = puppets.Draw(name, pixels);
        for (size_t i = 0; i < figure.Frames.size(); i++)
            sprites.push_back(Trimmed(GroupOf(puppets.Get(name)), FrameName(name, i), figure.Frames[i], pixels));

        nlohmann::json animations = nlohmann::json::array();
        for (const Animation& animation : figure.Animations) {
            nlohmann::json frames = nlohmann::json::array();
            for (const int frame : animation.Frames) frames.push_back(FrameName(name, frame));
            // The Id is the place in the list, as size() is read before the entry is added.
            // Animators and particles are numbered the same way, and portraits, skipped above,
            // leave no gap.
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
        const float pixels = pixelsPerUnit * particle.Sharp;
        std::vector<Picture> frames(particle.Frames.size());
        // Each thread fills its own place in a list that already has its full length. Names and
        // sprites are added afterwards in one thread, which keeps the frames in order.
        tbb::parallel_for(size_t{0}, frames.size(), [&](size_t i) {
            frames[i] = DrawStanding(particle.Frames[i], MostParticle, pixels / DrawnPerUnit);
        });
        nlohmann::json names = nlohmann::json::array();
        for (size_t i = 0; i < frames.size(); i++) {
            names.push_back(FrameName(particle.Name, i));
            // Effects marked as rare form a group of their own.
            sprites.push_back(Trimmed(particle.IsRare ? "effects of few" : "effects", names.back(), frames[i], pixels));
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

BattleArt DrawBattle(const fs::path& art) {
    BattleArt battle;
    const Shapes shapes({art / "shapes", art / "battle"});
    battle.Sprites = DrawSprites(shapes, Finest / DrawnPerUnit, Origin::Foot);
    // Has to come before effects and figures are added: those arrive with sizes in art pixels and
    // final groups, and would be scaled and renamed a second time. At this point Group still holds
    // the name that GroupOfThings translates.
    for (AtlasSprite& sprite : battle.Sprites) {
        sprite.Size = sprite.Size * (ArtPixels / DrawnPerUnit);
        sprite.Group = GroupOfThings(sprite.Group);
    }
    const std::vector<Particle> particles = ReadParticles(art / "battle" / "particles.xml", shapes);
    battle.Particles = AddParticles(particles, Finest, battle.Sprites);
    battle.Animators = AddPuppets(Puppets(art), Finest, battle.Sprites);
    return battle;
}

void BakeBattle(const fs::path& art, const fs::path& folder) {
    BattleArt battle = DrawBattle(art);
    // Brings equal groups together and puts the early ones first, as "early" sorts before
    // "effects", "everywhere", "figures" and "things". Being stable, it leaves the frames of a
    // figure in order.
    std::ranges::stable_sort(battle.Sprites, {}, &AtlasSprite::Group);
    // The sizes of the sprites are in art pixels, so the index names ArtPixels as the scale and
    // not the resolution they were drawn in.
    WriteBattleAtlas(folder, "battle", battle.Sprites, ArtPixels);
    const auto writeTable = [&](const char* name, const nlohmann::json& table) {
        WriteFile(folder / "Config" / "Common" / name, table.dump(1));
    };
    writeTable("SpriteSheetDatabase.json", {{"SpriteSheetAnimators", battle.Animators}});
    writeTable("EcsParticleDatabase.json", {{"SpriteSheetParticle", battle.Particles}});
}

// All of the battle is one step, so a change to any file in these folders draws everything again.
// The lambda copies the content path, because it runs long after this function has returned.
std::vector<Step> BattleSteps(const fs::path& content) {
    std::vector<fs::path> sources;
    for (const char* part : {"puppets", "shapes", "rigs", "motions", "battle"})
        for (const fs::path& file : FilesBelow(content / "art" / part)) sources.push_back(file);
    return {{"battle", sources, [=](const fs::path& folder) { BakeBattle(content / "art", folder); }}};
}

// Nothing refers to this by name. Its constructor adds the step to the list that AllSteps reads.
const Maker battleMaker{BattleSteps};

} // namespace
} // namespace Workshop
