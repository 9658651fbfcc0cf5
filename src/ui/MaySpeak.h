#pragma once

namespace Dusktide {

struct Despite {
    enum : unsigned { Window = 1, Dialog = 2, Story = 4 }; // a talk or a lesson
};

// Whether somebody may speak to the player unasked: by a notice, an offer, a call, a talk. Nobody does while the
// curtain is closed or anything is still loading, which takes a while on a slow phone, nor before the player has seen
// what he has found. What else lies over the main screen disturbs all who don't say that it doesn't:
// MaySpeak(Despite::Window).
bool MaySpeak(unsigned despite = 0);

} // namespace Dusktide
