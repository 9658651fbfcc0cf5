#pragma once

#include "tables/levels/LevelDataConfig.h"

namespace Dusktide {

struct ChapterConfig {
    std::string Name;
    std::vector<LevelDataConfig> Levels;
    KorvaneFramework::Runtime::AudioEnum VillageMusic{}, CityMusic{}, MapMusic{};
    int LimitLevelCount = 0;                   // time-limited levels on the map at once
    std::vector<Float3> LimitedTimeLevelPoint; // and the places for them
};
REFLECT(ChapterConfig, Name, Levels, VillageMusic, CityMusic, MapMusic, LimitLevelCount, LimitedTimeLevelPoint)

struct MainStory {
    std::string Id;
    std::string Content;
    bool IsMainStory = false; // else a side line
};
REFLECT(MainStory, Id, Content, IsMainStory)

struct ChapterStory {
    bool Enable = false; // the chapter can be entered
    std::vector<MainStory> MainStories;
    EventList OnMainStoriesComplete;
};
REFLECT(ChapterStory, Enable, MainStories, OnMainStoriesComplete)

struct ChapterDatabase {
    std::vector<ChapterConfig> ChapterConfigs;
    std::vector<ChapterStory> ChapterStories; // at the same places
    // Told once: when a hard level is played for the first time, and when the first of a kind is on the map.
    EventList OnFirstHardLevel, OnFirstLimitLevel, OnFirstBaseGuardLevel;
    EventList OnReturnHome; // lessons that wait there until there is something to learn

    const LevelDataConfig* FindLevelDataConfig(int id) const;
    const ChapterConfig& ChapterOf(int level) const; // the first one for levels that belong to none
    const MainStory* FindMainStory(std::string_view id) const;
};
REFLECT(ChapterDatabase, ChapterConfigs, ChapterStories, OnFirstHardLevel, OnFirstLimitLevel, OnFirstBaseGuardLevel,
        OnReturnHome)

} // namespace Dusktide
