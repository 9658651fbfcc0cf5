#pragma once

#include "engine/core/Math.h"
#include "tables/levels/GoalReward.h"

#include <algorithm>

namespace Dusktide {

enum class BlindBoxType { Ordinary, Dark };
ENUM_NAMES(BlindBoxType, Ordinary, Dark)

// How rare a find is.
enum class BlindBoxRewardType { Resources, Basics, Rare, Cover, Hidden };
ENUM_NAMES(BlindBoxRewardType, Resources, Basics, Rare, Cover, Hidden)

// Finds that are equally rare, and equally likely.
struct BlindBoxReward {
    Dusktide::BlindBoxRewardType BlindBoxRewardType = Dusktide::BlindBoxRewardType::Resources;
    int Weight = 0;         // its chance, against the others of the box
    float BlindBoxCoin = 0; // in place of a skin that the player has
    std::vector<GoalReward> GoalRewards;
};
REFLECT(BlindBoxReward, BlindBoxRewardType, Weight, BlindBoxCoin, GoalRewards)

struct BlindBoxConfig {
    std::string Guid, Name, Desc;
    Dusktide::BlindBoxType BlindBoxType = Dusktide::BlindBoxType::Ordinary;
    std::string Icon, CoverZombie; // pictures: the box, and who advertises it
    Engine::Color Color;
    CurrencyReward Cost;
    bool IsGiveBlindCoin = true;
    std::vector<BlindBoxReward> BlindBoxRewards;

    bool CanBeDrawn() const { // nobody should pay for nothing
        const auto isBroken = [](const BlindBoxReward& tier) {
            return tier.Weight < 0 || (tier.Weight > 0 && tier.GoalRewards.empty());
        };
        const auto isLikely = [](const BlindBoxReward& tier) { return tier.Weight > 0; };
        return std::ranges::any_of(BlindBoxRewards, isLikely) && std::ranges::none_of(BlindBoxRewards, isBroken);
    }
};
REFLECT(BlindBoxConfig, Guid, Name, Desc, BlindBoxType, Icon, CoverZombie, Color, Cost, IsGiveBlindCoin,
        BlindBoxRewards)

struct BlindBoxCoinChangeConfig {
    CurrencyReward Cost;
    std::string Desc;
    Dusktide::GoalReward GoalReward;
};
REFLECT(BlindBoxCoinChangeConfig, Cost, Desc, GoalReward)

struct BlindBoxDatabase {
    std::vector<BlindBoxConfig> BlindBoxConfigList;
    std::vector<BlindBoxCoinChangeConfig> BlindBoxCoinChangeFixedPool;
    std::vector<BlindBoxCoinChangeConfig> BlindBoxCoinChangeRandomPool; // some of them each week
};
REFLECT(BlindBoxDatabase, BlindBoxConfigList, BlindBoxCoinChangeFixedPool, BlindBoxCoinChangeRandomPool)

} // namespace Dusktide
