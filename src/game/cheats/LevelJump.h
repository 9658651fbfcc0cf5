#pragma once

#include "tables/levels/ChallengeLevelDatabase.h"

namespace Dusktide {

// Brings the player to any point of the campaign: all levels before it are won, with their rewards and with what their
// stories leave behind, and what can be built at home stands there.
namespace LevelJump {

void GoHomeBefore(const LevelDataConfig& level);
void Play(const LevelDataConfig& level);
void PlayComic(const LevelDataConfig& level, ChallengeLevelStyle style); // from the first evening at home, or later

} // namespace LevelJump
} // namespace Dusktide
