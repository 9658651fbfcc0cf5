#pragma once

#include "playerdata/phone/Memorial.h"
#include "tables/player/Progress.h"

#include <functional>
#include <vector>

namespace Dusktide {

struct AchievementConfigBase;

enum class AchievementType { MemorialDay, Collection };
ENUM_NAMES(AchievementType, MemorialDay, Collection)

enum class AchievementTrophyType { Bronze, Silver, Gold };
ENUM_NAMES(AchievementTrophyType, Bronze, Silver, Gold)

enum class AchievementStatus { NotComplete, Complete, Claim };
ENUM_NAMES(AchievementStatus, NotComplete, Complete, Claim)

// An achievement of the player, with the rule as it was when he first had it.
struct AchievementBase : IMemorial {
    std::string Guid;  // its row
    bool Hide = false; // nobody says what it takes until it is done
    AchievementType Type = AchievementType::MemorialDay;
    AchievementTrophyType TrophyType = AchievementTrophyType::Bronze;
    AchievementStatus Status = AchievementStatus::NotComplete;

    const AchievementConfigBase* Config() const; // nothing when its table has forgotten it
    std::string GetIcon() const override;
    std::string GetName() const override;
    bool IsNews() const override { return Status == AchievementStatus::Complete; }
    std::string GetDesc() const; // what it takes, unless that is still hidden

    void Check(); // the rule; what can be lost again makes it incomplete
    virtual Progress GetProgress() const = 0;
    virtual std::string GetMissing() const { return ""; } // what, and where to look for it; a line for each
    virtual void SetValueCallback(std::function<void()> onChange) = 0; // of what the rule asks for

protected:
    AchievementBase() = default; // only its kinds exist
};
REFLECT_DERIVED(AchievementBase, IMemorial, Guid, Hide, Type, TrophyType, Status)

struct CountAchievement final : AchievementBase {
    std::string CountQuestType; // a number of AnalyzeData
    int RequireCount = 0;

    Progress GetProgress() const override;
    void SetValueCallback(std::function<void()> onChange) override;
};
REFLECT_DERIVED(CountAchievement, AchievementBase, CountQuestType, RequireCount)

struct KeyAchievement final : AchievementBase {
    std::string Key; // a flag of AnalyzeData

    Progress GetProgress() const override;
    void SetValueCallback(std::function<void()> onChange) override;
};
REFLECT_DERIVED(KeyAchievement, AchievementBase, Key)

struct ItemAchievement final : AchievementBase {
    std::vector<int> ItemIds;

    Progress GetProgress() const override;
    std::string GetMissing() const override;
    void SetValueCallback(std::function<void()> onChange) override;
};
REFLECT_DERIVED(ItemAchievement, AchievementBase, ItemIds)

} // namespace Dusktide
