/*
 * Keeps the challenge levels as nested tables: groups of one style each, whose entries join
 * display texts to a complete level row.
 */
#pragma once

#include "tables/levels/LevelDataConfig.h"
#include "tables/player/AttendanceRewardConfig.h"

namespace Dusktide {

enum class ChallengeLevelStyle { Normal, EndLess };
ENUM_NAMES(ChallengeLevelStyle, Normal, EndLess)

struct ChallengeLevelData {
    std::string Author, Title, StyleDesc, ProgressDesc, Desc;
    // Held by value, so a challenge level brings its own Id, goals and rewards instead of naming a
    // row of ChapterDatabase.
    LevelDataConfig LevelConfig;
};
REFLECT(ChallengeLevelData, Author, Title, StyleDesc, ProgressDesc, Desc, LevelConfig)

struct ChallengeLevelGroupConfig {
    std::string Guid;
    std::string Label;
    ChallengeLevelStyle LevelStyle = ChallengeLevelStyle::Normal;
    std::vector<ChallengeLevelData> LevelDatas;
};
REFLECT(ChallengeLevelGroupConfig, Guid, Label, LevelStyle, LevelDatas)

struct ChallengeLevelDatabase {
    std::vector<ChallengeLevelGroupConfig> Values;
    AttendanceRewardConfig QvComicDailyReward;

    // Gives the entry with its texts, not the bare LevelDataConfig.
    const ChallengeLevelData* FindLevelDataConfig(int id) const;
};
REFLECT(ChallengeLevelDatabase, Values, QvComicDailyReward)

} // namespace Dusktide
