#pragma once

#include "engine/core/Ref.h"

namespace Dusktide {

// Who is too old for the server is asked to update, and can't go on. Without an answer everybody plays, and whoever
// plays already is left in peace: the question ends with its owner.
void CheckVersionCode(const Engine::Tracked* owner);
void GoToUpdate(); // opens the page with the newest version

} // namespace Dusktide
