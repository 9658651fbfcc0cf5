#pragma once

#include "playerdata/CompleteLevelDetail.h"
#include "tables/levels/LevelDataConfig.h"

namespace Dusktide {

// The events in a level's row of the table.
namespace LevelStory {

// Not before the curtain is open.
RoutineHandle Tell(EventList events, std::function<void()> then = {});
// What belongs to this moment, unless it has been told to its end before. `then` follows in any case.
void TellOnce(const LevelDataConfig& level, TriggerTime time, std::function<void()> then = {});
// What victories have led to while nobody listened: the game was closed in the middle of it.
void TellMissed();

} // namespace LevelStory
} // namespace Dusktide
