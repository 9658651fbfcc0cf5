#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

enum class QuestStatus { NotComplete, Complete, Claim };
ENUM_NAMES(QuestStatus, NotComplete, Complete, Claim)

// A quest that the player has today, saved with the player. Its texts and rewards stay in the quest table.
struct QuestBase {
    std::string GroupGuid, Guid; // where it stands in the table
    int Difficult = 0;
    QuestStatus Status = QuestStatus::NotComplete;
    virtual ~QuestBase() = default;

protected:
    QuestBase() = default; // only its kinds exist
};
REFLECT(QuestBase, GroupGuid, Guid, Difficult, Status)

struct CountQuest : QuestBase {
    std::string CountQuestType; // what it counts
    int Count = 0;
    int RequireCount = 0;
};
REFLECT_DERIVED(CountQuest, QuestBase, CountQuestType, Count, RequireCount)

struct KeyQuest : QuestBase {
    std::string Key; // what completes it
};
REFLECT_DERIVED(KeyQuest, QuestBase, Key)

} // namespace Dusktide
