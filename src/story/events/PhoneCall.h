#pragma once

#include "tables/Event.h"

namespace Dusktide {

// The phone rings until the player takes it, and can't be put away before the caller has hung up. If the game is closed
// meanwhile, whatever led to the call is told again, and it rings again.
struct PhoneCall final : Event {
    std::string Flowchart; // what is said: address of a .talk file
    float Delay = 1;       // seconds before it rings
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(PhoneCall, Event, Flowchart, Delay)

} // namespace Dusktide
