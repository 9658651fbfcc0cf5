#pragma once

#include "engine/ecs/Entity.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

// A vehicle without a motor: it rolls from point to point of a script as fast as its side pushes it. Any vehicle can
// become one.
struct TransportCarrier {
    float Radius;              // whoever is that near pushes
    int MaxPushCount;          // so many give it all its speed
    Engine::Entity PathEntity; // where it goes next
};
REFLECT(TransportCarrier, Radius, MaxPushCount)

} // namespace Dusktide
