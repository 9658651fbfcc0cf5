/*
 * Searches the nested chapter and story lists from front to back, so the first of several equal
 * ids wins. What it returns points into the database's own vectors and is good only until they
 * change.
 */
#include "tables/levels/ChapterDatabase.h"

#include <algorithm>

namespace Dusktide {

const LevelDataConfig* ChapterDatabase::FindLevelDataConfig(int id) const {
    for (const ChapterConfig& chapter : ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels)
            if (level.Id == id) return &level;
    return nullptr;
}

const ChapterConfig& ChapterDatabase::ChapterOf(int level) const {
    const auto has = [level](const ChapterConfig& chapter) {
        return std::ranges::find(chapter.Levels, level, &LevelDataConfig::Id) != chapter.Levels.end();
    };
    const auto chapter = std::ranges::find_if(ChapterConfigs, has);
    // ChapterConfigs must hold at least one chapter, because front() of an empty vector is
    // undefined.
    return chapter == ChapterConfigs.end() ? ChapterConfigs.front() : *chapter;
}

const MainStory* ChapterDatabase::FindMainStory(std::string_view id) const {
    for (const ChapterStory& chapter : ChapterStories)
        for (const MainStory& story : chapter.MainStories)
            if (story.Id == id) return &story;
    return nullptr;
}

} // namespace Dusktide
