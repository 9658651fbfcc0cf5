#pragma once

#include "engine/draw/Atlas.h"
#include "engine/scene/Object.h"

namespace Dusktide {

using namespace Engine;

// Little pictures fly from the middle of an element and fall: it has been bought or won. In front of everything.
void BurstSparks(const Object& from, const SpritePtr& picture, int count = 12, float reach = 190);

} // namespace Dusktide
