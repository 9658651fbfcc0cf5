/*
 * Defines the rows of the two achievement tables and how a row becomes an achievement. The base
 * row has texts, trophy and rewards, while each derived row adds one kind of requirement and a
 * Make that builds the matching achievement. Callers use Convert, which completes what Make began.
 */
#pragma once

#include "playerdata/phone/AchievementBase.h"
#include "tables/levels/GoalReward.h"

#include <memory>

namespace Dusktide {

// What an achievement asks for and pays. Tables name its class.
struct AchievementConfigBase {
    // Guid ties an achievement to its row: AchievementBase::Config searches for it, so changing it
    // leaves achievements made earlier without title and description.
    std::string Guid, Title, Desc;
    bool Hide = false; // its Desc, until it is done
    AchievementTrophyType TrophyType = AchievementTrophyType::Bronze;
    std::vector<GoalReward> RewardList;

    virtual ~AchievementConfigBase() = default;
    std::unique_ptr<AchievementBase> Convert(AchievementType type) const; // the player's own

protected:
    // Fills in only the requirement of its kind; Guid, Type and the other shared fields are still
    // unset until Convert adds them.
    virtual std::unique_ptr<AchievementBase> Make() const = 0;
};
REFLECT(AchievementConfigBase, Guid, Title, Desc, Hide, TrophyType, RewardList)
using AchievementConfigs = std::vector<std::shared_ptr<AchievementConfigBase>>;

struct CountAchievementConfig : AchievementConfigBase {
    // Names the AnalyzeData number that is measured against RequireCount.
    std::string CountQuestType;
    int RequireCount = 0;

protected:
    std::unique_ptr<AchievementBase> Make() const override;
};
REFLECT_DERIVED(CountAchievementConfig, AchievementConfigBase, CountQuestType, RequireCount)

struct KeyAchievementConfig : AchievementConfigBase {
    std::string Key;

protected:
    std::unique_ptr<AchievementBase> Make() const override;
};
REFLECT_DERIVED(KeyAchievementConfig, AchievementConfigBase, Key)

struct ItemAchievementConfig : AchievementConfigBase {
    // Repeating an id asks for that many of the item.
    std::vector<int> ItemIds;

protected:
    std::unique_ptr<AchievementBase> Make() const override;
};
REFLECT_DERIVED(ItemAchievementConfig, AchievementConfigBase, ItemIds)

struct AchievementDatabase { // what was done
    AchievementConfigs AchievementConfigBases;
};
REFLECT(AchievementDatabase, AchievementConfigBases)

struct CollectionDatabase { // what was found
    AchievementConfigs CollectionConfigBases;
};
REFLECT(CollectionDatabase, CollectionConfigBases)

const AchievementConfigs& AchievementConfigsOf(AchievementType type);

} // namespace Dusktide
