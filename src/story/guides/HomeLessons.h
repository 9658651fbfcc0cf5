#pragma once

#include "tables/Event.h"

#include <string>

// Lessons that wait for the player at home until there is something to learn. Each is given once.

namespace Dusktide {

struct Lesson : Event {
    std::string Flowchart;
    virtual bool IsDue() const = 0;
    Routine Invoke() const override;
};
REFLECT_DERIVED(Lesson, Event, Flowchart)

// One is enough for an evening: the first that is due.
struct TeachOne final : Event {
    std::vector<std::shared_ptr<Lesson>> Lessons;
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(TeachOne, Event, Lessons)

// The first blood needs more tanks. Who has bought some and closed the game since knows where.
struct FirstUseBlood final : Lesson {
    bool IsDue() const override;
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
};
REFLECT_DERIVED(FirstUseBlackMarketGuide, Lesson)

} // namespace Dusktide
