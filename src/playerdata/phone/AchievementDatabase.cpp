/*
 * Turns table rows into achievements that belong to the player, and picks the table for a type.
 * Convert lets the row's own Make create the matching kind with its requirement, then copies the
 * fields that all kinds share.
 */
#include "playerdata/phone/AchievementDatabase.h"

#include "tables/ConfigComponent.h"

namespace Dusktide {

// Status isn't touched, so a new achievement starts with the default, NotComplete.
std::unique_ptr<AchievementBase> AchievementConfigBase::Convert(AchievementType type) const {
    std::unique_ptr<AchievementBase> achievement = Make();
    achievement->Guid = Guid;
    achievement->Hide = Hide;
    achievement->Type = type;
    achievement->TrophyType = TrophyType;
    return achievement;
}

std::unique_ptr<AchievementBase> CountAchievementConfig::Make() const {
    auto achievement = std::make_unique<CountAchievement>();
    achievement->CountQuestType = CountQuestType;
    achievement->RequireCount = RequireCount;
    return achievement;
}

std::unique_ptr<AchievementBase> KeyAchievementConfig::Make() const {
    auto achievement = std::make_unique<KeyAchievement>();
    achievement->Key = Key;
    return achievement;
}

std::unique_ptr<AchievementBase> ItemAchievementConfig::Make() const {
    auto achievement = std::make_unique<ItemAchievement>();
    achievement->ItemIds = ItemIds;
    return achievement;
}

// Every type but Collection gets the AchievementDatabase rows; a third type would end up there
// without an error.
const AchievementConfigs& AchievementConfigsOf(AchievementType type) {
    return type == AchievementType::Collection ? ConfigComponent::Get<CollectionDatabase>()->CollectionConfigBases
                                               : ConfigComponent::Get<AchievementDatabase>()->AchievementConfigBases;
}

} // namespace Dusktide
