#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/Entity.h"

namespace Dusktide {

// Shows its bar whatever its hit points.
struct NeedHpBar {
    Engine::Float3 HeadPos; // where the bar is drawn
    float Scale;
};

struct LinkHpBar { // on a unit that has one
    using Rare = void;
    Engine::Entity Entity;
};
struct HpBarData {
    Engine::Entity UnitEntity;
};
struct HpBarFillData {
    Engine::Entity UnitEntity;
};

} // namespace Dusktide
