#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// Draws the blade on his back when somebody is upon him while he reloads, and takes the ammunition that medics leave.
struct AntiZombieSquad {
    using Rare = void;
};
REFLECT(AntiZombieSquad)

} // namespace Dusktide
