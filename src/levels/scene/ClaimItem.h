#pragma once

#include "engine/core/Ref.h"
#include "tables/Event.h"

namespace Dusktide {

class Props;

// Picks up what the player has left lying.
struct ClaimItem final : Event {
    Ref<Dusktide::Props> Props;

    Routine Invoke() const override;
    static EventList ForAllProps(); // one for each in the scene
};
REFLECT_DERIVED(ClaimItem, Event)

} // namespace Dusktide
