#pragma once

#include "tables/levels/GoalReward.h"

namespace Dusktide {

// What a day of the calendar brings.
struct AttendanceRewardConfig {
    std::string Icon;
    float IconScale = 1;
    std::string Name, Desc;
    bool IsSpecial = false;
    std::vector<GoalReward> GoalRewards;
};
REFLECT(AttendanceRewardConfig, Icon, IconScale, Name, Desc, IsSpecial, GoalRewards)

} // namespace Dusktide
