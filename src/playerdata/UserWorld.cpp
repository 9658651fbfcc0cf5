/*
 * Moves the story's calendar and brings what a new day changes, above all the limited-time levels
 * on the map. ModifyDateTime leads through HandleRefreshLimitLevel to a refresh of each chapter,
 * which ages the open levels and then adds new ones. RoomIn decides what can come; the refresh and
 * RoomForLimitLevels both use it and so follow the same rules. The phone's applications are
 * reached by type through ApplicationData, which the loops for updates and notifications share.
 */
#include "playerdata/UserWorld.h"

#include "framework/utility/Random.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {

namespace Random = KorvaneFramework::Runtime::Utility::Random;

namespace {

// What may still come to a chapter's part of the map, and where.
struct Room {
    // Point into the chapter table and are meant for use within one refresh.
    std::vector<const LevelDataConfig*> Levels;
    std::vector<Float3> Places;
    // How many can really come; both lists may be longer than this.
    int Count = 0;
};

Room RoomIn(const UserWorld& world, int chapter, const std::vector<int>& levelIds) {
    constexpr size_t mostAtOnce = 5;
    const ChapterDatabase& chapters = *ConfigComponent::Get<ChapterDatabase>();
    if (chapter < 0 || chapter >= std::ssize(chapters.ChapterConfigs)) return {};
    // Copies the places, so that erasing the taken ones leaves the table as it is.
    Room room{{}, chapters.ChapterConfigs[static_cast<size_t>(chapter)].LimitedTimeLevelPoint};
    std::vector<LevelInfo> open;
    if (chapter < std::ssize(world.ChapterInfos))
        open = world.ChapterInfos[static_cast<size_t>(chapter)].LimitLevelInfos;
    // Comparing positions exactly works because RefreshChapterLimitLevel stores them unchanged
    // from this same list.
    for (const LevelInfo& info : open) std::erase(room.Places, info.Position);

    // Holds only for chapters before the current one; in the current and later chapters the
    // organization's levels keep coming.
    const bool hasLighthouseFallen =
        !world.LighthouseOrganization.Active && chapter < UserData::Instance().CurrentChapterIndex;
    for (const int id : levelIds) {
        const LevelDataConfig* level = chapters.FindLevelDataConfig(id);
        if (!level || std::ranges::count(open, id, &LevelInfo::Id)) continue;
        if (hasLighthouseFallen && level->LimitLevelType == LimitLevelType::LighthouseOrganizationPower) continue;
        room.Levels.push_back(level);
    }
    // The min keeps the unsigned subtraction from wrapping: with six levels open it gives 5 - 5 =
    // 0 instead of a huge number. With three open, four candidates and six places, two can come.
    const size_t left = mostAtOnce - std::min(open.size(), mostAtOnce);
    room.Count = static_cast<int>(std::min({room.Levels.size(), room.Places.size(), left}));
    return room;
}

} // namespace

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

// Counts whole days, so the first day is night 1 and 2.9 days later it is night 3.
int UserWorld::Night() const { return 1 + static_cast<int>((DateTime - FirstDay()).TotalDays()); }

// Each call counts as one new day, however long the span: even three days age the limited-time
// levels by just one.
void UserWorld::ModifyDateTime(TimeSpan span) {
    DateTime = DateTime + span;
    IsDrawIdeaCDEnd = true;
    SocialNetwork.NewDay();
    for (auto& [unit, person] : UserData::Instance().MotherBaseFreePersonChatDic) person.HasChatting = false;
    HandleRefreshLimitLevel();
}

void UserWorld::HandleRefreshLimitLevel() {
    constexpr int chanceOfTwo = 40;
    // Drawn once for the whole refresh, so the chapters share the same upper limit.
    RefreshLimitLevel(Random::Probability(chanceOfTwo) ? 2 : 1);
}

void UserWorld::RefreshLimitLevel(int count) {
    const auto chapters = std::ssize(ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs);
    for (const auto& [chapter, levels] : UserData::Instance().UnlockLimitLevelDic)
        if (chapter >= 0 && chapter < chapters) RefreshChapterLimitLevel(chapter, levels, count);
}

// The chapter must be in the table, which RefreshLimitLevel checks beforehand.
void UserWorld::RefreshChapterLimitLevel(int chapterIndex, const std::vector<int>& levelIds, int count) {
    const ChapterDatabase& chapters = *ConfigComponent::Get<ChapterDatabase>();
    // Fills the gaps as well, since a chapter's position is its index: with two infos there,
    // chapter 3 adds those for 2 and 3.
    while (std::ssize(ChapterInfos) <= chapterIndex)
        ChapterInfos.push_back({chapters.ChapterConfigs[ChapterInfos.size()].LimitLevelCount, {}});
    std::vector<LevelInfo>& open = ChapterInfos[static_cast<size_t>(chapterIndex)].LimitLevelInfos;
    // The test itself takes the day off. It runs before RoomIn so that the places and ids of
    // expired levels are free again for this very refresh.
    std::erase_if(open, [](LevelInfo& info) { return --info.RemainDay <= 0; });

    Room room = RoomIn(*this, chapterIndex, levelIds);
    // Both lists are mixed separately; pairing them from the front then gives random pairs and
    // uses no entry twice.
    Random::RealRandomList(room.Levels);
    Random::RealRandomList(room.Places);
    for (size_t i = 0; static_cast<int>(i) < std::min(count, room.Count); ++i) {
        const Int2 days = room.Levels[i]->ExistDayNum;
        const int remaining = days.X == days.Y ? days.X : Random::GetRandomInRange(days.X, days.Y);
        open.push_back({room.Levels[i]->Id, room.Places[i], remaining, LevelStatus::None});
    }
}

int UserWorld::RoomForLimitLevels(int chapterIndex, const std::vector<int>& levelIds) const {
    return RoomIn(*this, chapterIndex, levelIds).Count;
}

} // namespace Dusktide
