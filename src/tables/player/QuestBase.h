#pragma once

#include "tables/levels/GoalReward.h"
#include "tables/player/Progress.h"

namespace Dusktide {

enum class QuestStatus { NotComplete, Complete, Claim };
ENUM_NAMES(QuestStatus, NotComplete, Complete, Claim)

// A quest that the player has today, saved with the player. Its texts and rewards stay in the quest table.
struct QuestBase {
    std::string GroupGuid, Guid; // where it stands in the table
    int Difficult = 0;
    QuestStatus Status = QuestStatus::NotComplete;
    bool IsGrandPrize = false;            // pays half as much again, and inspiration
    bool IsAllCompleteQuest = false;      // the first of the day, done with all others
    std::vector<GoalReward> QuestRewards; // what it has paid, once it is claimed

    virtual ~QuestBase() = default;
    void InitGrandPrize();                                      // by chance
    virtual void Event(const std::string& what, int count) = 0; // count: 0 for what only happens
    virtual Progress GetProgress() const = 0;

protected:
    QuestBase() = default; // only its kinds exist
};
REFLECT(QuestBase, GroupGuid, Guid, Difficult, Status, IsGrandPrize, IsAllCompleteQuest, QuestRewards)

struct CountQuest : QuestBase {
    std::string CountQuestType; // what it counts
    int Count = 0;
    int RequireCount = 0;

    void Event(const std::string& what, int count) override;
    Progress GetProgress() const override { return {Count, RequireCount}; }
};
REFLECT_DERIVED(CountQuest, QuestBase, CountQuestType, Count, RequireCount)

struct KeyQuest : QuestBase {
    std::string Key; // what completes it

    void Event(const std::string& what, int count) override;
    Progress GetProgress() const override { return {Status != QuestStatus::NotComplete, 1}; }
};
REFLECT_DERIVED(KeyQuest, QuestBase, Key)

} // namespace Dusktide
