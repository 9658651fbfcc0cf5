#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/Entity.h"

namespace Dusktide {

using namespace Engine;

// An area that acts on everybody in it. A buffer of ResultEntityBuffer beside it says who that is, anew each frame.
struct RectArea {
    Float2 Size; // the entity is in its middle
};
struct ResultEntityBuffer {
    Entity Value;
};

} // namespace Dusktide
