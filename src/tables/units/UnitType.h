#pragma once

#include "engine/core/Math.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

using namespace Engine;

enum class UnitType { Zombie, Human, Other };
ENUM_NAMES(UnitType, Zombie, Human, Other)

// Where a body holds things, in its sprite's space.
struct BoneData {
    Float3 HeadPos, LeftHandPos, RightHandPos, BackPos;
};
REFLECT(BoneData, HeadPos, LeftHandPos, RightHandPos, BackPos)

} // namespace Dusktide
