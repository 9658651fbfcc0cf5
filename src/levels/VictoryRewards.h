#pragma once

#include "levels/LevelSystem.h"
#include "levels/RunTimeGoal.h"

#include <map>

namespace Dusktide {

// What a won battle brings.
namespace VictoryRewards {

using Rewards = std::vector<GoalReward>;

// Whoever is faster has the slower stages' rewards too. Notes the best stage in the battle's records.
Rewards OfStages(LevelAttempt& attempt);
// Of the first victory, and of the first one in hard mode after it.
Rewards OfLevel(const LevelDataConfig& level, Difficulty difficulty);
// Of goals that the player has never reached before.
Rewards OfGoals(const LevelDataConfig& level, const std::vector<RunTimeGoalPtr>& goals);

// To the player's team and to those who were summoned. Adds what they gained to the rewards, and returns those who have
// enough for their next level now.
std::vector<int> GiveExperience(const std::map<int, int>& summons, Rewards& rewards);

inline void Append(Rewards& rewards, const Rewards& more) { rewards.insert(rewards.end(), more.begin(), more.end()); }

} // namespace VictoryRewards
} // namespace Dusktide
