#pragma once

#include "tables/Event.h"

// Events that show what the player has just been given. They last until he has closed the card.

namespace Dusktide {

struct GoalReward;

// For whoever has given a reward; nothing when it needs no introduction.
std::shared_ptr<Event> ConvertRewardEvent(const GoalReward& reward);

struct UnlockZombie final : Event {
    int ZombieId = 0;
    explicit UnlockZombie(int id = 0) : ZombieId(id) {}
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(UnlockZombie, Event, ZombieId)

struct UnlockSkill final : Event {
    int SkillId = 0;
    explicit UnlockSkill(int id = 0) : SkillId(id) {}
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(UnlockSkill, Event, SkillId)

struct UnlockItem final : Event {
    int ItemId = 0;
    explicit UnlockItem(int id = 0) : ItemId(id) {}
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(UnlockItem, Event, ItemId)

} // namespace Dusktide
