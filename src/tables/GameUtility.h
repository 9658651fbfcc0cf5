#pragma once

#include "tables/Constant.h"

namespace Dusktide::GameUtility {

// One of those whom the player has to beat.
constexpr bool IsPlayerEnemy(int teamId) { return teamId == Constant::HumanTeamId || teamId == Constant::Human2TeamId; }

} // namespace Dusktide::GameUtility
