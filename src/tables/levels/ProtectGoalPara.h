#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// How closely humans guard what a goal tells them to protect.
struct ProtectGoalPara {
    float Weight = 0.2f;
    float Distance = 1;
};
REFLECT(ProtectGoalPara, Weight, Distance)

} // namespace Dusktide
