#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Object.h"

namespace Dusktide {

using namespace Engine;

// The pages of the battle atlas without which this level would make no sense: of the player's horde, of who and what
// stands there, of waves and of weapons.
PageSet NeededPictures(const Object& scene);

PageSet ExpectedPictures(const Object& scene); // these, and those of all emojis and effects, and whom bosses call

float ArrivedShare(PageSet pictures); // how much of them a browser has, 0 to 1

} // namespace Dusktide
