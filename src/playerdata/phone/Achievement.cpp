/*
 * Matches the player's achievements to the table by Guid and completes them as their values
 * change. GenerateData has to come first, as it makes the objects and sets their callbacks. From
 * then on a changed value or UpdateData leads through CheckOpen to CompleteAchievement, which sets
 * the date, raises the tip and counts the honour points. The lists and counts are made from the
 * table on each request.
 */
#include "playerdata/phone/Achievement.h"

#include "playerdata/UserData.h"
#include "playerdata/phone/AchievementDatabase.h"

namespace Dusktide {

void Achievement::GenerateData() {
    std::erase(RecentlyMemorials, nullptr);
    GenerateAchievements(AchievementType::MemorialDay);
    GenerateAchievements(AchievementType::Collection);
    GenerateBook();
}

void Achievement::GenerateAchievements(AchievementType type) {
    auto& own = type == AchievementType::Collection ? CollectionBaseDic : MemorialDayDic;
    for (const auto& config : AchievementConfigsOf(type)) {
        // A reference into the map: an unknown Guid adds an empty pointer, which the new
        // achievement then fills in place.
        std::shared_ptr<AchievementBase>& achievement = own[config->Guid];
        const bool isNew = !achievement;
        if (isNew) achievement = config->Convert(type);
        // Kept because Check may change the status. A known achievement that turns out complete
        // just now gets its date only, without the tip and points that a new one brings.
        const AchievementStatus before = achievement->Status;
        achievement->Check();
        if (achievement->Status == AchievementStatus::NotComplete)
            achievement->SetValueCallback([this, achievement] { CheckOpen(achievement); });
        else if (isNew)
            CompleteAchievement(achievement);
        else if (before == AchievementStatus::NotComplete)
            achievement->CompleteDateTime = DateTime::Now();
    }
}

void Achievement::UpdateData() {
    for (const AchievementType type : EnumValues<AchievementType>())
        for (const auto& achievement : ListOf(type)) CheckOpen(achievement);
    // A new page may hold nothing but what the player knows already.
    for (const PictorialBookType type : EnumValues<PictorialBookType>()) CheckForPictorialBookCollection(type);
}

void Achievement::CheckOpen(const std::shared_ptr<AchievementBase>& achievement) {
    // Lets an achievement be completed, and its points counted, only once, however often its value
    // changes.
    if (achievement->Status != AchievementStatus::NotComplete) return;
    achievement->Check();
    if (achievement->Status == AchievementStatus::Complete) CompleteAchievement(achievement);
}

void Achievement::CompleteAchievement(const std::shared_ptr<AchievementBase>& achievement) {
    // Indexed by TrophyType, whose values therefore have to be 0, 1 and 2 in this order.
    constexpr int honour[] = {3, 5, 10}; // bronze, silver, gold
    achievement->CompleteDateTime = DateTime::Now();
    OnTip.Raise(achievement);
    AddToRecently(achievement);
    UserData::Instance().AnalyzeData.EventKey("HonorLevel", honour[static_cast<size_t>(achievement->TrophyType)]);
}

void Achievement::AddToRecently(const std::shared_ptr<IMemorial>& memorial) {
    constexpr size_t most = 2;
    // The newest stands first: adding C to A and B leaves C and A.
    RecentlyMemorials.insert(RecentlyMemorials.begin(), memorial);
    if (RecentlyMemorials.size() > most) RecentlyMemorials.resize(most);
}

// Follows the table's order, and leaves out achievements that the table no longer has.
std::vector<std::shared_ptr<AchievementBase>> Achievement::ListOf(AchievementType type) const {
    const auto& own = type == AchievementType::Collection ? CollectionBaseDic : MemorialDayDic;
    std::vector<std::shared_ptr<AchievementBase>> list;
    for (const auto& config : AchievementConfigsOf(type))
        if (const auto found = own.find(config->Guid); found != own.end()) list.push_back(found->second);
    return list;
}

void Achievement::Counts::Add(const Counts& others) {
    Complete += others.Complete;
    Total += others.Total;
    News += others.News;
}

Achievement::Counts Achievement::CountsOf(AchievementType type) const {
    Counts counts;
    for (const auto& achievement : ListOf(type))
        counts.Add({achievement->Status != AchievementStatus::NotComplete, 1, achievement->IsNews()});
    return counts;
}

Achievement::Counts Achievement::AllCounts() const {
    Counts all;
    for (const AchievementType type : EnumValues<AchievementType>()) all.Add(CountsOf(type));
    for (const PictorialBookType type : EnumValues<PictorialBookType>()) all.Add(CountsOf(type));
    return all;
}

} // namespace Dusktide
