#pragma once

#include "tables/sprites/SpriteData.h"

namespace EcsSpriteSheetRender {

// The sprites of a vehicle, one for each way it may drive.
struct EightDir {
    SpriteUvScaleData Down, Up, Left, Right, LeftDown, RightDown, LeftUp, RightUp;
};

} // namespace EcsSpriteSheetRender
