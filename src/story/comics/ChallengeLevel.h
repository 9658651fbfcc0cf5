#pragma once

#include "tables/levels/ChallengeLevelDatabase.h"

namespace Dusktide {

// Plays a comic. A race is run with what the player has at its start: 300 energy, and none comes back. Its best time
// counts, of endless ones the best wave.
void StartChallengeLevel(const LevelDataConfig& level, ChallengeLevelStyle style);

// How far an endless night came that is over, or that the phone has ended; true when it was the best. A race has none.
bool TakeWaves(int level);

} // namespace Dusktide
