/*
 * Turns rows of the quest table into the player's own quests and finds the way back. Convert gets
 * a quest of the matching class from Make and fills in the common fields; the two guids that it
 * copies are what the lookups search by.
 */
#include "tables/player/QuestDatabase.h"

#include <algorithm>

namespace Dusktide {

std::unique_ptr<QuestBase> QuestConfigBase::Convert(std::string groupGuid) const {
    std::unique_ptr<QuestBase> quest = Make();
    quest->GroupGuid = std::move(groupGuid);
    quest->Guid = Guid;
    quest->Difficult = Difficult;
    return quest;
}

std::unique_ptr<QuestBase> CountQuestConfig::Make() const {
    auto quest = std::make_unique<CountQuest>();
    quest->CountQuestType = CountQuestType;
    // Count and Status keep their defaults, so the quest starts at nothing done.
    quest->RequireCount = RequireCount;
    return quest;
}

std::unique_ptr<QuestBase> KeyQuestConfig::Make() const {
    auto quest = std::make_unique<KeyQuest>();
    quest->Key = Key;
    return quest;
}

const QuestGroupConfig* QuestDatabase::FindGroup(const QuestBase& quest) const {
    const auto group = std::ranges::find(Values, quest.GroupGuid, &QuestGroupConfig::Guid);
    return group == Values.end() ? nullptr : &*group;
}

const QuestConfigBase* QuestDatabase::FindQuestConfigBase(const QuestBase& quest) const {
    const QuestGroupConfig* group = FindGroup(quest);
    if (!group) return nullptr;
    const auto found = std::ranges::find_if(group->QuestConfigs, [&](const auto& q) { return q->Guid == quest.Guid; });
    // The group still owns the row; the caller only borrows it.
    return found == group->QuestConfigs.end() ? nullptr : found->get();
}

} // namespace Dusktide
