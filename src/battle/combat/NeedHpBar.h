#pragma once

#include "engine/core/Math.h"

namespace Dusktide {

struct NeedHpBar {
    Engine::Float3 HeadPos; // where the bar is drawn
    float Scale;
};

} // namespace Dusktide
