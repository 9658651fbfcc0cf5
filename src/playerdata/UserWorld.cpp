#include "playerdata/UserWorld.h"

#include "framework/utility/Random.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {

namespace Random = KorvaneFramework::Runtime::Utility::Random;

IApplicationData* UserWorld::ApplicationData(ApplicationType type) {
    switch (type) {
    case ApplicationType::None:
        return nullptr;
    case ApplicationType::Quack:
        return &SocialNetwork;
    case ApplicationType::DailyQuest:
        return &DailyQuest;
    case ApplicationType::QvComic:
        return &QvComics;
    case ApplicationType::LeaderBoard:
        return &LeaderBoard;
    case ApplicationType::Achievement:
        return &Achievement;
    case ApplicationType::Wallet:
        return &Wallet;
    case ApplicationType::Credits:
        return &Credits;
    case ApplicationType::Store:
        return &Store;
    case ApplicationType::CloudSave:
        return &CloudSave;
    case ApplicationType::BlindBox:
        return &BlindBox;
    }
    return nullptr;
}

void UserWorld::UpdateApplicationData() {
    for (const ApplicationType type : EnumValues<ApplicationType>())
        if (IApplicationData* data = ApplicationData(type)) data->UpdateData();
}

int UserWorld::NotificationCount() {
    int count = 0;
    for (const ApplicationType type : EnumValues<ApplicationType>())
        if (const IApplicationData* data = ApplicationData(type)) count += data->NotificationCount();
    return count;
}

int UserWorld::Night() const { return 1 + static_cast<int>((DateTime - FirstDay()).TotalDays()); }

void UserWorld::ModifyDateTime(TimeSpan span) {
    DateTime = DateTime + span;
    IsDrawIdeaCDEnd = true;
    SocialNetwork.NewDay();
    for (auto& [unit, person] : UserData::Instance().MotherBaseFreePersonChatDic) person.HasChatting = false;
    HandleRefreshLimitLevel();
}

void UserWorld::HandleRefreshLimitLevel() {
    constexpr int chanceOfTwo = 40;
    RefreshLimitLevel(Random::Probability(chanceOfTwo) ? 2 : 1);
}

void UserWorld::RefreshLimitLevel(int count) {
    const auto chapters = std::ssize(ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs);
    for (const auto& [chapter, levels] : UserData::Instance().UnlockLimitLevelDic)
        if (chapter >= 0 && chapter < chapters) RefreshChapterLimitLevel(chapter, levels, count);
}

void UserWorld::RefreshChapterLimitLevel(int chapterIndex, std::vector<int> levelIds, int count) {
    constexpr size_t mostAtOnce = 5;
    const ChapterDatabase& chapters = *ConfigComponent::Get<ChapterDatabase>();
    const ChapterConfig& chapter = chapters.ChapterConfigs.at(static_cast<size_t>(chapterIndex));
    while (std::ssize(ChapterInfos) <= chapterIndex)
        ChapterInfos.push_back({chapters.ChapterConfigs[ChapterInfos.size()].LimitLevelCount, {}});

    const auto fellWithTheLighthouse = [&](int id) {
        const LevelDataConfig* level = chapters.FindLevelDataConfig(id);
        return level && level->LimitLevelType == LimitLevelType::LighthouseOrganizationPower &&
               !LighthouseOrganization.Active && chapterIndex < UserData::Instance().CurrentChapterIndex;
    };
    std::erase_if(levelIds, fellWithTheLighthouse);

    std::vector<LevelInfo>& open = ChapterInfos[static_cast<size_t>(chapterIndex)].LimitLevelInfos;
    std::erase_if(open, [](LevelInfo& info) { return --info.RemainDay <= 0; });
    std::vector<Float3> places = chapter.LimitedTimeLevelPoint;
    for (const LevelInfo& info : open) {
        std::erase(places, info.Position);
        std::erase(levelIds, info.Id);
    }

    Random::RealRandomList(levelIds);
    Random::RealRandomList(places);
    const size_t free = std::min(levelIds.size(), places.size());
    for (size_t i = 0; i < free && static_cast<int>(i) < count && open.size() < mostAtOnce; ++i) {
        const LevelDataConfig* level = chapters.FindLevelDataConfig(levelIds[i]);
        if (!level) continue;
        const Int2 days = level->ExistDayNum;
        const int remaining = days.X == days.Y ? days.X : Random::GetRandomInRange(days.X, days.Y);
        open.push_back({level->Id, places[i], remaining, LevelStatus::None});
    }
}

} // namespace Dusktide
