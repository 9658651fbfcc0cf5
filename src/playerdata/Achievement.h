/*
 * Holds the player's achievements and collection book as data that reflection can reach. An
 * achievement's kind decides what it is measured by: a number, a flag or a list of items.
 * Achievement keeps all of them in maps through pointers to their base types, and the list of
 * latest successes shares those objects through IMemorial, the base that achievements, book
 * entries and collections have in common.
 */
#pragma once

#include "playerdata/ApplicationData.h"
#include "playerdata/PictorialBook.h"

#include <map>
#include <memory>

namespace Dusktide {

enum class AchievementType { MemorialDay, Collection };
ENUM_NAMES(AchievementType, MemorialDay, Collection)

enum class AchievementTrophyType { Bronze, Silver, Gold };
ENUM_NAMES(AchievementTrophyType, Bronze, Silver, Gold)

enum class AchievementStatus { NotComplete, Complete, Claim };
ENUM_NAMES(AchievementStatus, NotComplete, Complete, Claim)

struct AchievementBase : IMemorial {
    std::string Guid; // its row
    bool Hide = false;
    AchievementType Type = AchievementType::MemorialDay;
    AchievementTrophyType TrophyType = AchievementTrophyType::Bronze;
    AchievementStatus Status = AchievementStatus::NotComplete;

protected:
    AchievementBase() = default; // only its kinds exist
};
// Fields are reflected by being listed, base type first, so a new field has to be added here as
// well as in the struct.
REFLECT_DERIVED(AchievementBase, IMemorial, Guid, Hide, Type, TrophyType, Status)

struct CountAchievement final : AchievementBase {
    // The key has to be one that is written with the int form of EventKey, since each value type
    // has a map of its own.
    std::string CountQuestType; // a number of AnalyzeData
    int RequireCount = 0;
};
REFLECT_DERIVED(CountAchievement, AchievementBase, CountQuestType, RequireCount)

struct KeyAchievement final : AchievementBase {
    std::string Key; // a flag of AnalyzeData
};
REFLECT_DERIVED(KeyAchievement, AchievementBase, Key)

struct ItemAchievement final : AchievementBase {
    std::vector<int> ItemIds;
};
REFLECT_DERIVED(ItemAchievement, AchievementBase, ItemIds)

struct Achievement final : IApplicationData {
    // A success stays one object with two owners, so a change of its status shows in both places.
    std::vector<std::shared_ptr<IMemorial>> RecentlyMemorials; // two at most, newest first, from the maps that follow
    std::map<std::string, std::shared_ptr<AchievementBase>> CollectionBaseDic, MemorialDayDic;
    std::map<int, std::shared_ptr<PictorialBookBasicItem>> WeaponPictorialBookDic, UnitPictorialBookDic,
        LevelPictorialBookDic;
    std::map<std::string, std::shared_ptr<PictorialBookBaseCollection>> WeaponPictorialBookCollections,
        UnitPictorialBookCollections, LevelPictorialBookCollections;
};
REFLECT_DERIVED(Achievement, IApplicationData, RecentlyMemorials, CollectionBaseDic, MemorialDayDic,
                WeaponPictorialBookDic, UnitPictorialBookDic, LevelPictorialBookDic, WeaponPictorialBookCollections,
                UnitPictorialBookCollections, LevelPictorialBookCollections)

} // namespace Dusktide
