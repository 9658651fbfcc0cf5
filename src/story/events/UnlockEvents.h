#pragma once

#include "playerdata/SavedRecords.h"
#include "tables/Event.h"
#include "tables/levels/GoalReward.h"

// What a story gives to the player. Nothing of it is saved here.

namespace Dusktide {

struct UnlockLevel final : Event {
    int LevelId = -1;
    Routine Invoke() const override;
};
REFLECT_DERIVED(UnlockLevel, Event, LevelId)

struct UnlockBlackMarketItem final : Event {
    int Id = 0;
    Routine Invoke() const override;
};
REFLECT_DERIVED(UnlockBlackMarketItem, Event, Id)

// A new skill is introduced, and chosen at once if there is a place for it.
struct GetCharacterSkill final : Event {
    int Id = 0;
    Routine Invoke() const override;
};
REFLECT_DERIVED(GetCharacterSkill, Event, Id)

// Something to pick up, unless the player has it already.
struct GetItem final : Event {
    int Id = 0;
    Float3 Position; // where it lies; what has no shape in the world is given at once
    Routine Invoke() const override;
};
REFLECT_DERIVED(GetItem, Event, Id, Position)

// Somebody moves into the home base, once.
struct UnlockMotherBaseFreePerson final : Event {
    int UnitId = 0;
    Dusktide::ChatPersonStyle ChatPersonStyle = Dusktide::ChatPersonStyle::Human;
    float ChatProbability = 0;
    Float3 Position;
    Routine Invoke() const override;
};
REFLECT_DERIVED(UnlockMotherBaseFreePerson, Event, UnitId, ChatPersonStyle, ChatProbability, Position)

// The player can draw the ideas of this person.
struct UnLockSoulFragment final : Event {
    DrawIdeaPerson Person = DrawIdeaPerson::Girl;
    Routine Invoke() const override;
};
REFLECT_DERIVED(UnLockSoulFragment, Event, Person)

} // namespace Dusktide
