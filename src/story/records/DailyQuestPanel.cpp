/*
 * Builds the rows of the daily quests and keeps them in step with the day. Show refreshes the
 * quests, remembers their refresh time and replaces the old rows with new ones. OnUpdate compares
 * that time with the current one and calls Show when they differ, then writes the time left until
 * midnight.
 */
#include "story/records/DailyQuestPanel.h"

#include "engine/core/Format.h"
#include "framework/net/ServerComponent.h"
#include "story/records/DailyQuestItem.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

void DailyQuestPanel::Show() {
    Data().RefreshQuest();
    m_ShownDay = Data().LastTaskRefreshTime;
    Object& list = ScrollRect->Content()->Owner();
    for (const DailyQuestItem* old : list.GetAllInChildren<DailyQuestItem>(true)) old->Owner().Destroy();
    int place = 0;
    for (const auto& quest : Data().Quests) {
        Object& item = QuestItem->Clone(list);
        item.SetActive(true);
        item.Get<DailyQuestItem>()->Init(quest, place++);
    }
}

void DailyQuestPanel::OnUpdate() {
    const bool isTimeKnown = Game::Server->HasSynchronizeWebTime();
    if (isTimeKnown) Data().RefreshQuest();
    if (m_ShownDay != Data().LastTaskRefreshTime) Show();

    const DateTime now = Game::Server->NetworkTime();
    // At 22:30 this gives 90 minutes, shown as 1 hour because the cast drops the fraction; below
    // 60 the minutes themselves are shown.
    const double minutes = (now.Date() + TimeSpan::Days(1) - now).TotalMinutes();
    const bool isLate = minutes < 60;
    const char* text = isLate ? "[DailyQuestPanel.MinutesLeft]" : "[DailyQuestPanel.HoursLeft]";
    TimeLeft->Owner().SetActive(isTimeKnown);
    TimeLeft->Content = Format(Words(text), static_cast<int>(isLate ? minutes : minutes / 60));
}

} // namespace Dusktide
