#pragma once

#include "tables/Event.h"

// Events that show what the player has just been given. They last until he has closed the card.

namespace Dusktide {

struct GoalReward;

// For whoever has given a reward; nothing when it needs no introduction.
std::shared_ptr<Event> ConvertRewardEvent(const GoalReward& reward);

struct UnlockZombie final : Event {
    int ZombieId = 0;
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(UnlockZombie, Event, ZombieId)

struct UnlockSkill final : Event {
    int SkillId = 0;
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(UnlockSkill, Event, SkillId)

struct UnlockItem final : Event {
    int ItemId = 0;
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(UnlockItem, Event, ItemId)

} // namespace Dusktide
