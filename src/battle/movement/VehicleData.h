#pragma once

#include "engine/core/Math.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

using namespace Engine;

// Drives straight ahead, over whoever stands in its box, and comes back in on the other side of the map.
struct VehicleData {};

struct ColliderData {
    Float2 Offset; // of the box's middle
    Float2 Size;
};
REFLECT(ColliderData, Offset, Size)

} // namespace Dusktide
