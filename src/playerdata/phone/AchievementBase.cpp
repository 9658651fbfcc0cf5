/*
 * Measures achievements against the player's present state. Each kind's GetProgress reads a
 * number, a flag or the owned items from UserData, and Check turns the result into a Status. The
 * requirement is kept in the achievement itself, while title and description are looked up by Guid
 * in the config rows at each call. SetValueCallback listens to the same source that GetProgress
 * reads.
 */
#include "playerdata/phone/AchievementBase.h"

#include "playerdata/UserData.h"
#include "playerdata/phone/AchievementDatabase.h"
#include "tables/ConfigComponent.h"
#include "tables/player/ItemDatabase.h"

namespace Dusktide {

const AchievementConfigBase* AchievementBase::Config() const {
    const AchievementConfigs& rows = AchievementConfigsOf(Type);
    const auto found = std::ranges::find(rows, Guid, &AchievementConfigBase::Guid);
    return found == rows.end() ? nullptr : found->get();
}

std::string AchievementBase::GetIcon() const {
    // Indexed by the enum's value, Bronze first, so a new trophy type needs its icon here at the
    // same position.
    constexpr const char* trophies[] = {"icon_collection_reward3", "icon_collection_reward2",
                                        "icon_collection_reward1"};
    return trophies[static_cast<size_t>(TrophyType)];
}

std::string AchievementBase::GetName() const {
    const AchievementConfigBase* config = Config();
    return config ? config->Title : "";
}

std::string AchievementBase::GetDesc() const {
    const AchievementConfigBase* config = Config();
    if (!config) return "";
    return Hide && Status == AchievementStatus::NotComplete ? "???" : config->Desc;
}

// Complete and Claim both last while the progress is complete. Once it falls short, even a claimed
// achievement goes back to NotComplete.
void AchievementBase::Check() {
    if (!GetProgress().IsComplete())
        Status = AchievementStatus::NotComplete;
    else if (Status == AchievementStatus::NotComplete)
        Status = AchievementStatus::Complete;
}

Progress CountAchievement::GetProgress() const {
    return {UserData::Instance().AnalyzeData.GetInt(CountQuestType), RequireCount};
}
void CountAchievement::SetValueCallback(std::function<void()> onChange) {
    UserData& player = UserData::Instance();
    // The new value is dropped; whoever gets onChange has to ask GetProgress again.
    player.AnalyzeData.AddModifyEvent(CountQuestType, &player, std::function<void(int)>([=](int) { onChange(); }));
}

Progress KeyAchievement::GetProgress() const { return {UserData::Instance().AnalyzeData.GetBool(Key), 1}; }
void KeyAchievement::SetValueCallback(std::function<void()> onChange) {
    UserData& player = UserData::Instance();
    player.AnalyzeData.AddModifyEvent(Key, &player, std::function<void(bool)>([=](bool) { onChange(); }));
}

// An id listed twice asks for two of that item, and surplus doesn't make up for another. With
// ItemIds 5, 5, 7 and three of item 5 owned, this gives min(3, 2) + min(0, 1), so 2 of 3.
Progress ItemAchievement::GetProgress() const {
    Progress progress{0, static_cast<int>(ItemIds.size())};
    std::map<int, int> wanted;
    for (const int id : ItemIds) ++wanted[id];
    for (const auto& [id, count] : wanted) progress.Count += std::min(UserData::Instance().GetItemCount(id), count);
    return progress;
}
// Every line begins with a line break, the first one too. Ids without an item row are passed over.
std::string ItemAchievement::GetMissing() const {
    std::string missing;
    for (const int id : ItemIds) {
        const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(id);
        if (item && !UserData::Instance().HasItem(id)) missing += Format("\n{0}: {1}", item->Name, item->Source);
    }
    return missing;
}
void ItemAchievement::SetValueCallback(std::function<void()> onChange) {
    UserData& player = UserData::Instance();
    player.OnGetItem.Add(&player, [=](int) { onChange(); });
}

} // namespace Dusktide
