#pragma once

namespace Dusktide::Cheats {

void Install();                 // fills the console of a test build, once the player is in
void DebugNumber(double value); // as players would read it, to the log

} // namespace Dusktide::Cheats
