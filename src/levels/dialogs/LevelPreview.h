#pragma once

#include "playerdata/UserData.h"
#include "tables/levels/LevelDataConfig.h"

namespace Dusktide {

// What the level dialog tells of a level, by what the player has done.
namespace LevelPreview {

constexpr size_t MaxRewards = 3, MaxEnemies = 3;

// Of this attempt: what is given only once isn't shown again. A level whose table says nothing of it shows what it
// gives.
std::vector<RewardPreview> NormalRewards(const LevelDataConfig& level, const CompleteLevelDetail* won);
std::vector<RewardPreview> HardRewards(const LevelDataConfig& level, const CompleteLevelDetail* won);

std::string ThreatText(int threatValue, bool isHardMode);
std::string MainGoals(const LevelDataConfig& level);
std::string BranchGoals(const LevelDataConfig& level); // what the battle can be won without
std::string FailedGoals(const LevelDataConfig& level); // what loses it
bool CanPlayHardMode(const CompleteLevelDetail* won);  // after gold, or a win in hard mode

} // namespace LevelPreview
} // namespace Dusktide
