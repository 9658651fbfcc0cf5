#pragma once

#include "tables/Event.h"

// The main story: short lines of what is to be done, a list for each chapter.

namespace Dusktide {

struct UnlockMainStory final : Event {
    std::string MainStoryId;
    Routine Invoke() const override;
};
REFLECT_DERIVED(UnlockMainStory, Event, MainStoryId)

struct CompleteMainStory final : Event { // one that was never unlocked stays out of the list
    std::string MainStoryId;
    Routine Invoke() const override;
};
REFLECT_DERIVED(CompleteMainStory, Event, MainStoryId)

struct NewChapter final : Event { // its title, over the whole screen
    int Index = 0;
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(NewChapter, Event, Index)

struct ShowChapterNoticeDialog final : Event { // that the story will go on one day
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(ShowChapterNoticeDialog, Event)

} // namespace Dusktide
