#pragma once

#include "tables/Event.h"

// The way out of prison is walked with lent strength.

namespace Dusktide {

struct FirstChapterConfig final : Event {
    Routine Invoke() const override;
};
REFLECT_DERIVED(FirstChapterConfig, Event)

struct FirstChapterConfigReset final : Event { // gives it back
    Routine Invoke() const override;
};
REFLECT_DERIVED(FirstChapterConfigReset, Event)

} // namespace Dusktide
