#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Signal.h"
#include "playerdata/phone/ApplicationData.h"
#include "tables/player/QuestBase.h"

#include <map>
#include <memory>

namespace Dusktide {

struct DailyQuest final : IApplicationData {
    Engine::DateTime LastTaskRefreshTime;           // network time
    std::vector<std::shared_ptr<QuestBase>> Quests; // of today; the first one is done with all others

    std::map<std::string, int> DoneBefore; // not saved: since the start, until the first ones are drawn
    static inline Engine::Signal<const std::shared_ptr<const QuestBase>&> Completed; // not saved

    void Event(const std::string& what, int count = 0); // see UserData::CountDeed
    void RefreshQuest();                                // on another day than the last time
    void Refresh();                                     // other quests
    static void Claim(QuestBase& quest);                // its QuestRewards are to be given and saved with it

    int NotificationCount() const override; // ready to be claimed
    void UpdateData() override;
};
REFLECT_DERIVED(DailyQuest, IApplicationData, LastTaskRefreshTime, Quests)

} // namespace Dusktide
