#pragma once

#include "tables/Event.h"

namespace Dusktide {

// The phone rings until the player takes it, and can't be put away before the caller has hung up. If the game is closed
// meanwhile, it rings again. Who has no name yet is asked for it and greeted, and hears nothing else in this call.
struct PhoneCall final : Event {
    std::string Flowchart; // what is said: address of a .talk file
    float Delay = 1;       // seconds before it rings
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Call; }
};
REFLECT_DERIVED(PhoneCall, Event, Flowchart, Delay)

} // namespace Dusktide
