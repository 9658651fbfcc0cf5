#pragma once

#include "engine/core/DateTime.h"
#include "playerdata/ApplicationData.h"
#include "tables/player/QuestBase.h"

#include <memory>

namespace Dusktide {

struct DailyQuest final : IApplicationData {
    Engine::DateTime LastTaskRefreshTime;           // network time
    std::vector<std::shared_ptr<QuestBase>> Quests; // of today; the first one is done with all others
};
REFLECT_DERIVED(DailyQuest, IApplicationData, LastTaskRefreshTime, Quests)

} // namespace Dusktide
