#pragma once

#include "playerdata/BlackMarket.h"
#include "playerdata/ChapterInfo.h"
#include "playerdata/DailyReset.h"

namespace Dusktide {

// The world that the player's story takes place in. Its calendar moves by battles, not by the clock.
struct UserWorld {
    float AlertValue = 0.1f;
    int64_t TotalHumanDeathCount = 0;
    Engine::DateTime DateTime = *Engine::DateTime::From(2036, 6, 1);
    std::vector<ChapterInfo> ChapterInfos; // by chapter
    Dusktide::BlackMarket BlackMarket;
    Dusktide::DailyReset DailyReset;

    void ModifyDateTime(Engine::TimeSpan span); // and what a new day brings

    // Levels for a limited time: those on the map age by a day, and up to `count` others come to free places.
    void HandleRefreshLimitLevel();
    void RefreshLimitLevel(int count);
    void RefreshChapterLimitLevel(int chapterIndex, std::vector<int> levelIds, int count);
};
REFLECT(UserWorld, AlertValue, TotalHumanDeathCount, DateTime, ChapterInfos, BlackMarket, DailyReset)

} // namespace Dusktide
