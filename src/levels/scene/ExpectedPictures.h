#pragma once

#include "engine/draw/Texture.h"

namespace Dusktide {

// The pages of the battle atlas that this level will show sooner or later: of the player's horde, of those who stand
// there and of their waves, of weapons and of effects. Whom a boss calls isn't among them.
PageSet ExpectedPictures(const Object& scene);

} // namespace Dusktide
