/*
 * Checks the arithmetic behind the result screen: which rewards it lists and where the needle
 * stands on the stage bar. The rewards are turned into short texts, so that lists of mixed kinds
 * can be compared in order. Both helpers work on plain values, with no dialog open.
 */
#include "levels/dialogs/ResultShow.h"
#include "levels/dialogs/RatingData.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

std::vector<std::string> Described(const std::vector<GoalReward>& rewards) {
    std::vector<std::string> all;
    for (const GoalReward& reward : rewards)
        if (const auto* currency = std::get_if<CurrencyReward>(&reward.Para))
            all.push_back(EnumName(currency->Type) + std::string(" ") + std::to_string(currency->Count));
        else if (const auto* exp = std::get_if<ZombieExpReward>(&reward.Para))
            all.push_back("Exp " + std::to_string(exp->Value));
        else
            all.push_back("Zombie");
    return all;
}

TEST(ResultShow, ShowsOneEntryForEachCurrencyAndDoublesWhatWasGranted) {
    using List = std::vector<std::string>;
    using enum CurrencyType;
    const std::vector<GoalReward> granted{GoalReward::GetGoalReward(Brain, 100),
                                          GoalReward::GetGoalReward(10000, 25),
                                          {GoalRewardType::UnlockZombie, 10003},
                                          GoalReward::GetGoalReward(Brain, 50),
                                          GoalReward::GetGoalReward(CurrencyType::Energy, 10)};

    // Merge adds up the Brain entries at the place of the first, 100 + 50 = 150, and leaves Energy
    // out.
    EXPECT_EQ(Described(ResultShow::Merge(granted)), (List{"Brain 150", "Exp 25", "Zombie"}));
    // Doubled returns the amounts to be granted a second time, not twice the amounts. The zombie
    // is left out, as it cannot be unlocked twice.
    EXPECT_EQ(Described(ResultShow::Doubled(granted)), (List{"Brain 100", "Exp 25", "Brain 50", "Energy 10"}));
    EXPECT_EQ(Described(granted).front(), "Brain 100");
}

TEST(StageBar, TheNeedlePassesTheStagesThatWereReached) {
    const StageBar bar{120}; // gold 60, silver 90, copper 120
    // Places run from 0 to -524 at the slowest stage, so 70 of 120 lies at -524 * 70 / 120 =
    // -305.7, between gold at -262 and silver at -393.
    const float needle = StageBar::NeedleAt(bar.FillOf(70));
    EXPECT_NEAR(needle, -305.7f, 0.1f);
    EXPECT_FLOAT_EQ(bar.PlaceOf(60), -262);
    EXPECT_FLOAT_EQ(bar.PlaceOf(90), -393);
    EXPECT_FLOAT_EQ(bar.PlaceOf(120), -524);

    EXPECT_EQ(bar.FillOf(500), 0);        // slower than all stages
    EXPECT_EQ(StageBar{0}.FillOf(70), 0); // a level without stages
}

} // namespace
} // namespace Dusktide
