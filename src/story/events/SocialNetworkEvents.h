#pragma once

#include "tables/Event.h"

// The social network on the player's phone goes with the story.

namespace Dusktide {

struct AddStoryBlog final : Event {
    int Blog = 0;
    Routine Invoke() const override;
};
REFLECT_DERIVED(AddStoryBlog, Event, Blog)

struct AddInvalidBlog final : Event { // one that tells nothing of the story
    int Blog = 0;
    Routine Invoke() const override;
};
REFLECT_DERIVED(AddInvalidBlog, Event, Blog)

// A topic that everybody talks about today.
struct AddStoryTrendingEvent final : Event {
    int Trending = 0;
    Routine Invoke() const override;
};
REFLECT_DERIVED(AddStoryTrendingEvent, Event, Trending)

struct AddInvalidTrendingEvent final : Event {
    int Trending = 0;
    Routine Invoke() const override;
};
REFLECT_DERIVED(AddInvalidTrendingEvent, Event, Trending)

} // namespace Dusktide
