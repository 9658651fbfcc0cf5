#pragma once

#include "engine/core/Math.h"

union SDL_Event;

namespace Engine {

// Turns what happens to the window into touches, typing, pause and quit. The mouse is finger 0, real fingers count
// from 1.
void TakeEvent(const SDL_Event& event, Int2 windowSize);

} // namespace Engine
