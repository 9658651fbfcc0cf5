/*
 * Names the curves that EaseValue can compute and makes those names known at run time, so that
 * text such as animation keys can choose one.
 */
#pragma once

#include "engine/reflect/Reflect.h"

namespace Engine {

enum class Ease {
    Linear,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InSine,
    OutSine,
    InOutSine,
    InBack,
    OutBack,
    InOutBack,
    OutElastic,
    OutBounce
};
// A new curve needs its place in this list as well as in the enumeration and in the switch of
// EaseValue.
ENUM_NAMES(Ease, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart,
           InSine, OutSine, InOutSine, InBack, OutBack, InOutBack, OutElastic, OutBounce)

float EaseValue(Ease ease, float t); // t from 0 to 1

} // namespace Engine
