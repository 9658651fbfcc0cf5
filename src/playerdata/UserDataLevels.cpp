/*
 * Records the levels won and opens those that follow from them. CompleteLevel updates the highest
 * order, the best stage and the honour points, then hands the level to UnlockLevelsAfter, which
 * puts its followers into the common list or, for limited-time levels, into a list by chapter. A
 * lower stage is a better result, with 0 as gold or better. The main stories keep their own
 * records by story id, apart from the levels.
 */
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

#include <algorithm>

// How far the player has come.

namespace Dusktide {
namespace {

// Levels with a higher order than this never raise MaxLevelOrder.
constexpr int LastCountedOrder = 99999;
constexpr int FirstWin = 3, GoldOrBetter = 5, LimitedWin = 1; // honour points

// Keeps the order in which values came. Lists stay free of duplicates even though
// UnlockLevelsAfter runs repeatedly for the same level.
template <class T> void AddOnce(std::vector<T>& list, const T& value) {
    if (!std::ranges::count(list, value)) list.push_back(value);
}

// Gives the chapter's position in the table, or -1 if no chapter holds the level.
// UserWorld::RefreshLimitLevel passes over such a negative key.
int ChapterOf(const ChapterDatabase& chapters, int levelId) {
    for (size_t chapter = 0; chapter < chapters.ChapterConfigs.size(); ++chapter)
        for (const LevelDataConfig& level : chapters.ChapterConfigs[chapter].Levels)
            if (level.Id == levelId) return static_cast<int>(chapter);
    return -1;
}

} // namespace

void UserData::InitNormalLevelDifficultyDic() {
    LevelNormalDifficultyDic.clear();
    for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels)
            LevelNormalDifficultyDic[level.Id] = level.LevelNormalDifficulty;
}

// A first win at stage 2 earns 3 points, and one at stage 0 earns 3 + 5 = 8. Getting from stage 2
// to 0 later earns the 5 points then, while getting from 2 to 1 just improves the record.
void UserData::CompleteLevel(const LevelDataConfig& level, float totalTime, int bestStage) {
    const bool isCounted = level.LevelType != LevelType::Challenge && level.LevelType != LevelType::EndLess;
    if (isCounted && level.Order <= LastCountedOrder) MaxLevelOrder = std::max(MaxLevelOrder, level.Order);

    const auto known = CompleteLevelDetailDic.find(level.Id);
    if (known != CompleteLevelDetailDic.end()) {
        if (bestStage < known->second.Stage) {
            known->second.Stage = bestStage;
            if (bestStage < 1) AnalyzeData.EventKey("HonorLevel", GoldOrBetter);
        }
    } else if (level.LevelType == LevelType::TimeLimit) {
        // No record is made for a limited-time level, so each further win of it comes here again
        // and earns its point.
        AnalyzeData.EventKey("HonorLevel", LimitedWin);
    } else {
        CompleteLevelDetailDic[level.Id] = {bestStage, totalTime};
        AnalyzeData.EventKey("HonorLevel", FirstWin);
        if (bestStage == 0) AnalyzeData.EventKey("HonorLevel", GoldOrBetter);
    }
    UserWorld.Achievement.RememberPlace(level);

    UnlockLevelsAfter(level);
}

void UserData::UnlockLevelsAfter(const LevelDataConfig& won) {
    const auto& chapters = *ConfigComponent::Get<ChapterDatabase>();
    for (const int id : won.UnlockLevel) {
        const LevelDataConfig* unlocked = chapters.FindLevelDataConfig(id);
        // A level passed over here isn't lost: UserData::InitData repeats this for the levels
        // already won and picks it up once it has a scene.
        if (!unlocked || unlocked->Scene.empty()) continue; // it isn't built yet
        if (unlocked->LevelType == LevelType::TimeLimit)
            AddOnce(UnlockLimitLevelDic[ChapterOf(chapters, id)], id);
        else
            AddOnce(UnlockLevelIds, id);
    }
}

// Null also for a limited-time level that was won, as CompleteLevel keeps no record of those.
const CompleteLevelDetail* UserData::GetCompleteLevelDetail(int levelId) const {
    const auto found = CompleteLevelDetailDic.find(levelId);
    return found == CompleteLevelDetailDic.end() ? nullptr : &found->second;
}

bool UserData::LevelEventHasTrigger(int levelId, TriggerTime time) const {
    const auto found = LevelEventTriggerRecordsDic.find(levelId);
    return found != LevelEventTriggerRecordsDic.end() && found->second.contains(time);
}

void UserData::AddLevelSceneKey(const std::string& key) { AddOnce(LevelSceneUnlockKeys, key); }

void UserData::UnlockMainStory(const std::string& storyId) {
    MainStoryDetail& story = MainStoryDetails[storyId];
    story.StoryId = storyId;
    story.NotUnlock = false;
}

// Works without UnlockMainStory having come first, by making the record itself. If there is one
// already, nothing but IsComplete changes.
void UserData::CompleteMainStory(const std::string& storyId) {
    MainStoryDetails.try_emplace(storyId, MainStoryDetail{storyId, true, true}).first->second.IsComplete = true;
}

const MainStoryDetail* UserData::GetMainStoryDetail(const std::string& storyId) const {
    const auto found = MainStoryDetails.find(storyId);
    return found == MainStoryDetails.end() ? nullptr : &found->second;
}

} // namespace Dusktide
