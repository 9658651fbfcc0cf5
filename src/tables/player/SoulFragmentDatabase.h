/*
 * Maps people of the draw-idea game to their pictures, attack numbers and research awards, with a
 * list of tips beside them. FindSoulFragmentConfig is the lookup by person.
 */
#pragma once

#include "tables/levels/GoalReward.h"

#include <map>

namespace Dusktide {

struct SoulGoalReward {
    GoalReward Award;
    std::string Desc;
};
REFLECT(SoulGoalReward, Award, Desc)

// A person of the draw-idea game.
struct SoulFragmentConfig {
    std::string SoulSpriteOrdinary, SoulSpriteGold;
    std::string CharacterSprite;
    std::string Name;
    std::vector<SoulGoalReward> SoulAwards; // what research into their fragments brings
    float DrawIdeaAtk = 0;
    float DrawIdeaInterval = 0; // seconds between attacks
    std::vector<std::string> CharacterSprites;
};
REFLECT(SoulFragmentConfig, SoulSpriteOrdinary, SoulSpriteGold, CharacterSprite, Name, SoulAwards, DrawIdeaAtk,
        DrawIdeaInterval, CharacterSprites)

struct SoulFragmentDatabase {
    std::map<DrawIdeaPerson, SoulFragmentConfig> SoulFragmentLibrary;
    std::vector<std::string> TipContents;

    // Gives null for a person without a row, so callers have to check. The pointer leads into the
    // map: adding other people leaves it valid, but erasing this one or replacing the table
    // doesn't.
    const SoulFragmentConfig* FindSoulFragmentConfig(DrawIdeaPerson person) const {
        const auto found = SoulFragmentLibrary.find(person);
        return found == SoulFragmentLibrary.end() ? nullptr : &found->second;
    }
};
REFLECT(SoulFragmentDatabase, SoulFragmentLibrary, TipContents)

} // namespace Dusktide
