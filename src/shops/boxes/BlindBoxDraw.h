#pragma once

#include "tables/player/BlindBoxDatabase.h"

#include <vector>

namespace Dusktide {

// What came out of a box.
struct BlindBoxRewardData {
    Dusktide::BlindBoxRewardType BlindBoxRewardType{};
    float BlindBoxCoin = 0; // got for a skin that the player had already
    GoalReward Reward;
    bool IsNew = false; // a skin that he hadn't
};

// The rules of blind boxes, without a screen.
namespace BlindBoxDraw {

enum class Result { Opened, TooExpensive, Empty };

// Coupons go first, if there are enough for all. Ten boxes cost as much as nine.
CurrencyReward PriceOf(const BlindBoxConfig& box, int count);

// Pays, draws, gives and saves at once, so there is nothing left to lose when the boxes are shown.
Result Open(const BlindBoxConfig& box, int count, std::vector<BlindBoxRewardData>& finds);

size_t GetWeightIndex(const BlindBoxConfig& box, int drawn);   // the tier; drawn is below the sum of the weights
BlindBoxRewardData GetRandomReward(const BlindBoxConfig& box); // and the player has it

// The offers for coins: four that change with the week, then those that stay.
std::vector<const BlindBoxCoinChangeConfig*> OffersOf(const BlindBoxDatabase& boxes, int week);

} // namespace BlindBoxDraw
} // namespace Dusktide
