#include "workshop/Bake.h"
#include "workshop/Master.h"
#include "workshop/Tune.h"

#include <algorithm>

namespace Workshop {
namespace {

// content/sounds/: each file holds recipes. Several names in one line make variations of one recipe.
//
//     sound UISound/IronBtn.mp3 level -3
//       ring metal pitch 900~1000 decay 0.2
//       room 0.4 0.1                         seconds and share of an echo
//     loop Music/Boss.wav                    music that goes round, see Tune.h
//     loop Music/Angry.wav like Music/Boss.wav    the same tune, but for the lines that follow
//     jingle UISound/Victory.wav             music that ends
//
// All are written as waves, whatever the name says: the game tells formats by their bytes.
struct Recipe {
    Line Head;
    std::vector<std::string> Names;
    std::vector<Line> Body;
    float Level = 0, RoomSeconds = 0, RoomShare = 0;
};

std::vector<Line> BodyOf(const std::vector<Recipe>& above, const Line& line, const std::string& name) {
    for (const Recipe& recipe : above)
        if (std::ranges::find(recipe.Names, name) != recipe.Names.end()) return recipe.Body;
    line.Fail("there is no '" + name + "' above");
}

std::vector<Recipe> ReadRecipes(const fs::path& file) {
    std::vector<Recipe> recipes;
    for (const Line& line : ReadLines(file)) {
        if (line[0] == "sound" || line[0] == "loop" || line[0] == "jingle") {
            Recipe recipe{line, {}, {}};
            for (size_t word = 1; word < line.Words.size(); ++word) {
                if (line[word] == "level")
                    recipe.Level = line.Float(++word);
                else if (line[word] == "like")
                    recipe.Body = BodyOf(recipes, line, line[++word]);
                else
                    recipe.Names.push_back(line[word]);
            }
            recipes.push_back(std::move(recipe));
            continue;
        }
        if (recipes.empty()) line.Fail("no sound has begun");
        if (line[0] == "room")
            recipes.back().RoomSeconds = line.Float(1), recipes.back().RoomShare = line.Float(2);
        else
            recipes.back().Body.push_back(line);
    }
    return recipes;
}

uint32_t Seed(const std::string& name) {
    uint32_t seed = 2166136261u;
    for (const char c : name) seed = (seed ^ static_cast<uint8_t>(c)) * 16777619u;
    return seed;
}

// A phone has one loudspeaker, and one channel is half the size. Music keeps both, for those with headphones.
void ToMono(Wave& wave) {
    for (size_t i = 0; i < wave.Size(); ++i) wave.Left[i] = wave.Right[i] = (wave.Left[i] + wave.Right[i]) / 2;
}

Wave PlayRecipe(const Recipe& recipe, const std::string& name) {
    const bool isLoop = recipe.Head[0] == "loop";
    Wave wave;
    if (recipe.Head[0] == "sound") {
        Engine::Random random(Seed(name));
        for (const Line& line : recipe.Body) Layer(line).Play(wave, 0, 1, 0, 1, random);
    } else {
        wave = RenderTune(recipe.Body, isLoop);
    }
    if (recipe.RoomShare > 0) AddRoom(wave, recipe.RoomSeconds, recipe.RoomShare, isLoop);
    if (recipe.Head[0] == "sound") ToMono(wave);
    if (!isLoop) Trim(wave);
    Level(wave, recipe.Level, isLoop ? Passage : Moment);
    return wave;
}

std::vector<Step> SoundSteps(const fs::path& content) {
    std::vector<Step> steps;
    for (const fs::path& file : FilesBelow(content / "sounds", ".txt")) {
        steps.push_back({"sounds " + file.stem().string(), {file}, [file](const fs::path& folder) {
                             for (const Recipe& recipe : ReadRecipes(file))
                                 for (const std::string& name : recipe.Names)
                                     WriteWave(PlayRecipe(recipe, name), folder / "Assets/Audio" / name);
                         }});
    }
    return steps;
}

const Maker soundMaker{SoundSteps};

} // namespace
} // namespace Workshop
