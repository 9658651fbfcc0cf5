#pragma once

#include "tables/Event.h"

#include <string>

// Lessons that are given when there is something to learn, wherever a table names them. Those of
// ChapterDatabase.OnReturnHome wait for the player at home, and each of them is given once.

namespace Dusktide {

struct Lesson : Event {
    std::string Flowchart; // address of a .talk file
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Lesson; }
};
REFLECT_DERIVED(Lesson, Event, Flowchart)

// On double speed, until the player has taken what is free of it.
struct CheckGameSpeedNeedGuide final : Lesson {
    bool IsDue() const override;
};
REFLECT_DERIVED(CheckGameSpeedNeedGuide, Lesson)

// On teams, as long as one zombie stands there alone and another one could join it.
struct CheckTeamNeedGuide final : Lesson {
    bool IsDue() const override;
};
REFLECT_DERIVED(CheckTeamNeedGuide, Lesson)

// On building, unless the player has a blood building.
struct CheckFirstBuildNeedGuide final : Lesson {
    bool IsDue() const override;
};
REFLECT_DERIVED(CheckFirstBuildNeedGuide, Lesson)

// The first blood needs more tanks. Who has bought some and closed the game since knows where. It is the end of the
// lesson on building, and comes in the same evening.
struct FirstUseBlood final : Lesson {
    bool IsDue() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(FirstUseBlood, Lesson)

// The academy can make something of ideas, since there is a machine for them.
struct FirstUseResearchCenter final : Lesson {
    bool IsDue() const override;
};
REFLECT_DERIVED(FirstUseResearchCenter, Lesson)

// The first ship at the pier.
struct FirstUseBlackMarketGuide final : Lesson {
    bool IsDue() const override;
    Routine Invoke() const override;
};
REFLECT_DERIVED(FirstUseBlackMarketGuide, Lesson)

} // namespace Dusktide
