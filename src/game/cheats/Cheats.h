#pragma once

namespace Dusktide::Cheats {

void Install(); // fills the console of a test build, once the player is in

} // namespace Dusktide::Cheats
