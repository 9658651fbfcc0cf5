#pragma once

#include "engine/draw/Atlas.h"
#include "tables/levels/GoalReward.h"

namespace Dusktide {

using namespace Engine;

// How a find of a capsule is shown, and what coins buy there: currency, fragments and skins.
struct RewardLook {
    SpritePtr Icon, Large;
    std::string Name, Detail; // "Zombie", "Beach"; "Money", "x700"

    static RewardLook Of(const GoalReward& reward);
};

} // namespace Dusktide
