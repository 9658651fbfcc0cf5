#pragma once

#include "engine/scene/Object.h"
#include "tables/Event.h"
#include "tables/levels/GoalReward.h"

#include <functional>

namespace Dusktide {

// What the dialogs at the end of a battle have in common.
namespace ResultShow {

void Stamp(Object& dialog, const char* stamp); // falls onto the paper, which shakes
// A text that counts from 0 to the value; the key names its format.
void Count(Object& dialog, const char* text, const char* key, float value, float seconds);

// Currencies of one kind in one entry. What the player doesn't keep isn't there.
std::vector<GoalReward> Merge(const std::vector<GoalReward>& rewards);
// What a film doubles.
std::vector<GoalReward> Doubled(const std::vector<GoalReward>& rewards);

} // namespace ResultShow
} // namespace Dusktide
