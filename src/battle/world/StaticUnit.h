#pragma once

#include "engine/core/Math.h"

namespace Dusktide {

using namespace Engine;

// A thing of the map: car, door, item, tree or wall.
struct StaticUnit {};

// Drives straight ahead, over whoever stands in its box, and comes back in on the other side of the map.
struct VehicleData {};
struct ColliderData {
    Float2 Offset;
    Float2 Size;
};

} // namespace Dusktide
