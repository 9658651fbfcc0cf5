#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {

const LevelDataConfig* ChapterDatabase::FindLevelDataConfig(int id) const {
    for (const ChapterConfig& chapter : ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels)
            if (level.Id == id) return &level;
    return nullptr;
}

const MainStory* ChapterDatabase::FindMainStory(std::string_view id) const {
    for (const ChapterStory& chapter : ChapterStories)
        for (const MainStory& story : chapter.MainStories)
            if (story.Id == id) return &story;
    return nullptr;
}

} // namespace Dusktide
