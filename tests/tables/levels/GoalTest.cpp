/*
 * Checks the plain arithmetic of level goals: comparing a number with a condition, changing a
 * counter, writing a time, giving out ids and scaling rewards. The first three run tables of cases
 * through freshly made values. The reward test instead changes the same objects step by step, so
 * its lines depend on their order.
 */
#include "tables/levels/Goal.h"

#include "engine/reflect/Copy.h"

#include <gtest/gtest.h>

#include <limits>

namespace Dusktide {
namespace {

TEST(Goal, ConditionsAreExactAtTheirBorders) {
    using enum Expression;
    // Next is the float directly above 1, so a comparison with even the slightest tolerance would
    // fail here.
    constexpr float next = 1.0000001f, smallest = std::numeric_limits<float>::denorm_min();
    const struct {
        Dusktide::Expression Expression;
        float Value, X;
        bool IsTrue;
    } cases[] = {
        {Greater, 1, 1, false},    {Greater, 1, next, true},    {GreaterOrEqual, 1, 1, true},   {Less, 1, 1, false},
        {LessOrEqual, 1, 1, true}, {Equal, 1, 1, true},         {Equal, 1, next, false},        {NotEqual, 1, 1, false},
        {NotEqual, 1, next, true}, {Equal, 0, smallest, false}, {NotEqual, 0, smallest, false},
    };
    for (const auto& [expression, value, x, isTrue] : cases)
        EXPECT_EQ((Condition{expression, value}.IsTrue(x)), isTrue) << EnumName(expression) << " " << x;
}

TEST(Goal, CountersAreSetToWholeNumbersAndChangedFreely) {
    using enum Operator;
    // The counter stands at 10 in each case. Equality cuts towards zero: -2.7 gives -2, where
    // rounding down would give -3. Addition keeps the fraction: 10 + 1.5 is 11.5.
    const struct {
        Dusktide::Operator Operator;
        float NewValue, Result;
    } cases[] = {{Equality, 2.7f, 2}, {Equality, -2.7f, -2}, {Addition, 1.5f, 11.5f},
                 {Subtraction, 4, 6}, {Multiply, 2, 20},     {Division, 4, 2.5f}};
    for (const auto& [change, newValue, result] : cases)
        EXPECT_EQ((ControlGoalValue{"wave", change, newValue}.Calculate(10)), result) << EnumName(change);
}

TEST(Goal, StageTimesAreMinutesAndSeconds) {
    // Parts of a second are cut off, not rounded: 59.9 stays 0:59 and doesn't become 1:00.
    for (const auto& [seconds, text] : {std::pair(125.0f, "2:05"), {59.9f, "0:59"}, {600.0f, "10:00"}})
        EXPECT_EQ((MultiStageGoal{seconds, {}}.GetStageTimeStr()), text);
}

TEST(Goal, NewGoalsHaveIdentitiesOfTheirOwn) {
    EXPECT_EQ(Goal().Id.size(), 36u);
    EXPECT_NE(Goal().Id, Goal().Id);
}

TEST(GoalReward, OnlyAmountsAreScaled) {
    GoalReward brains = GoalReward::GetGoalReward(CurrencyType::Brain, 15);
    // Has to be taken before Ratio, which changes brains in place. That it still says 15
    // afterwards shows that the copy shares nothing with it.
    const GoalReward before = DeepCopy(brains);
    brains.Ratio(2);
    EXPECT_EQ(std::get<CurrencyReward>(brains.Para).Count, 30);
    EXPECT_EQ(std::get<CurrencyReward>(before.Para).Count, 15);

    GoalReward exp = GoalReward::GetGoalReward(10000, 3);
    // 3 times 1.5 is 4.5, which ends as the whole number 4.
    exp.Ratio(1.5f);
    EXPECT_EQ(std::get<ZombieExpReward>(exp.Para).Value, 4);

    GoalReward zombie{GoalRewardType::UnlockZombie, 10007};
    zombie.Ratio(2);
    EXPECT_EQ(std::get<int>(zombie.Para), 10007);
    // Para has to follow the new Type: after OnTypeChanged it holds an empty CurrencyReward
    // instead of the int, or std::get would throw.
    zombie.Type = GoalRewardType::Currency;
    zombie.OnTypeChanged();
    EXPECT_EQ(std::get<CurrencyReward>(zombie.Para).Count, 0);
}

} // namespace
} // namespace Dusktide
