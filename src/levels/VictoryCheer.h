#pragma once

#include <functional>

namespace Dusktide {

// The fight is over, and the horde hops where it stands until the level is left.
void CheerVictory();

// Whoever has beaten a boss sees him fall before anything covers the field.
void WatchBossFall(std::function<void()> then);

} // namespace Dusktide
