#pragma once

#include "playerdata/CompleteLevelDetail.h"
#include "tables/levels/LevelDataConfig.h"

namespace Dusktide {

// The events in a level's row of the table. Where its victory leads at home is told by ComingHome.
namespace LevelStory {

// Not before the curtain is open.
RoutineHandle Tell(EventList events, std::function<void()> then = {});
// What belongs to this moment, unless it has been told to its end before. `then` follows in any case.
void TellOnce(const LevelDataConfig& level, TriggerTime time, std::function<void()> then = {});

} // namespace LevelStory
} // namespace Dusktide
