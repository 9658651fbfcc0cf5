/*
 * Describes the quests that can be drawn, in groups, and the reward sets that they name. The class
 * of a row decides the kind of quest: Convert calls Make, which each kind overrides, and adds the
 * common fields. The lookups lead from a player's quest back to its group and row.
 */
#pragma once

#include "tables/player/QuestBase.h"

#include <memory>

namespace Dusktide {

// A quest that may be drawn for a day. Tables name its class.
struct QuestConfigBase {
    std::string Guid;
    std::string Title, Desc;
    int Difficult = 0;
    std::vector<std::string> RewardList; // Guids of reward sets

    virtual ~QuestConfigBase() = default;
    // The group's guid has to be passed in, since a row doesn't know its group.
    std::unique_ptr<QuestBase> Convert(std::string groupGuid) const; // the player's own

protected:
    // Protected because its result has no guids or difficulty yet.
    virtual std::unique_ptr<QuestBase> Make() const = 0;
};
REFLECT(QuestConfigBase, Guid, Title, Desc, Difficult, RewardList)

struct CountQuestConfig : QuestConfigBase {
    std::string CountQuestType;
    int RequireCount = 0;

protected:
    std::unique_ptr<QuestBase> Make() const override;
};
REFLECT_DERIVED(CountQuestConfig, QuestConfigBase, CountQuestType, RequireCount)

struct KeyQuestConfig : QuestConfigBase {
    std::string Key;

protected:
    std::unique_ptr<QuestBase> Make() const override;
};
REFLECT_DERIVED(KeyQuestConfig, QuestConfigBase, Key)

struct QuestGroupConfig {
    std::string Guid;
    std::string Label, Icon;
    // Held by pointer so that one list can mix the kinds; a copied group shares its rows.
    std::vector<std::shared_ptr<QuestConfigBase>> QuestConfigs;
};
REFLECT(QuestGroupConfig, Guid, Label, Icon, QuestConfigs)

struct QuestRewardConfig {
    std::string Guid;
    std::string Label;
    std::vector<GoalReward> GoalRewards;
};
REFLECT(QuestRewardConfig, Guid, Label, GoalRewards)

struct QuestDatabase {
    std::vector<QuestGroupConfig> Values;
    std::vector<QuestRewardConfig> QuestRewardConfigs;

    const QuestGroupConfig* FindGroup(const QuestBase& quest) const;
    const QuestConfigBase* FindQuestConfigBase(const QuestBase& quest) const;
};
REFLECT(QuestDatabase, Values, QuestRewardConfigs)

} // namespace Dusktide
