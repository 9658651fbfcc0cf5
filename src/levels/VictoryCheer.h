#pragma once

#include "tables/levels/GoalReward.h"

#include <functional>

namespace Dusktide {

// The fight is over, and the horde hops where it stands until the level is left.
void CheerVictory();

// For victories that no result dialog tells of: what was won is counted out while the player watches the horde, and
// then it goes on.
void CheerVictory(const std::vector<GoalReward>& rewards, std::function<void()> then);

// Whoever has beaten a boss sees him fall before anything covers the field.
void WatchBossFall(std::function<void()> then);

} // namespace Dusktide
