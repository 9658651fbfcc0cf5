#pragma once

#include "tables/Event.h"

namespace Dusktide {

// Tells the player that a zombie is ready for its next level, and waits until he has read it.
struct ZombieExpFull final : Event {
    int ZombieId = -1;

    explicit ZombieExpFull(int zombieId = -1) : ZombieId(zombieId) {}
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(ZombieExpFull, Event, ZombieId)

} // namespace Dusktide
