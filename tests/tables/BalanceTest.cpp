/*
 * Checks the number formulas behind levels against values worked out by hand, mostly as tables of
 * cases in a loop. Honour and zombie experience are compared with fixed results, health, speed and
 * attack with a count of odd and even levels, and the Formula classes through their common base.
 * The bases are round numbers, so that an expected value can be checked in the head.
 */
#include "tables/Formula.h"
#include "tables/NumericalSetup.h"

#include <gtest/gtest.h>

#include <cmath>

namespace Dusktide {
namespace {

using namespace NumericalSetup;

TEST(Balance, HonourLevelsNeedTenMoreEachTime) {
    // Level n takes 10 * n points. With 29 points, level 1 uses up 10 and 19 of the 20 for level 2
    // are there; one more makes level 3. A negative number stays in level 1. The last case passes
    // a thousand million levels, so the level can't be found by counting up one at a time.
    const struct {
        int64_t Exp;
        NumericalSetup::HonorLevel Honour;
    } cases[] = {{0, {1, 0, 10}},
                 {9, {1, 9, 10}},
                 {10, {2, 0, 20}},
                 {29, {2, 19, 20}},
                 {30, {3, 0, 30}},
                 {-7, {1, -7, 10}},
                 {5'000'000'005'000'000'009, {1'000'000'001, 9, 10'000'000'010}}}; // the server tells any number
    for (const auto& [exp, honour] : cases) EXPECT_EQ(GetHonorLevel(exp), honour) << exp;
}

TEST(Balance, ZombiesNeedHalfAsMuchMoreExperienceEachLevel) {
    // The fraction is dropped at the very end: 30 * 1.5 * 1.5 * 1.5 is 101.25 and gives 101, while
    // going on from the rounded 67 would give 100.
    const struct {
        int Level;
        float K;
        int Exp;
    } cases[] = {{0, 1, 30}, {1, 1, 45}, {2, 1, 67}, {3, 1, 101}, {2, 1.5f, 101}};
    for (const auto& [level, k, exp] : cases) EXPECT_EQ(CalcUpgradeZombieExp(level, k), exp) << level;
}

TEST(Balance, LevelsRaiseHealthAndAttackInTurn) {
    for (int level = 0; level <= 10; ++level) {
        // Odd levels raise health and speed, even ones attack and attack speed. Level 5 has passed
        // three odd and two even levels, so 100 health gains 60 and 10 attack gains 2.
        const auto odd = static_cast<float>((level + 1) / 2), even = static_cast<float>(level / 2);
        EXPECT_FLOAT_EQ(CalcZombieHpTotalUpgrade(100, level), odd * 20) << level;
        EXPECT_FLOAT_EQ(CalcZombieSpeedTotalUpgrade(2, level), odd * 0.1f) << level;
        EXPECT_FLOAT_EQ(CalcZombieAtkTotalUpgrade(10, level), even) << level;
        EXPECT_FLOAT_EQ(CalcZombieAtkSpeedTotalUpgrade(2, level), even * 0.1f) << level;
        if (level == 0) continue;
        // What one level adds must be the difference between two totals, so the single and the
        // total formulas can't drift apart. Level 0 has no level before it and is left out.
        const auto gained = [&](auto total, auto base) { return total(base, level) - total(base, level - 1); };
        EXPECT_NEAR(CalcZombieHpUpgrade(100, level), gained(CalcZombieHpTotalUpgrade, 100), 1e-4f) << level;
        EXPECT_NEAR(CalcZombieSpeedUpgrade(2, level), gained(CalcZombieSpeedTotalUpgrade, 2.0f), 1e-5f) << level;
        EXPECT_NEAR(CalcZombieAtkUpgrade(10, level), gained(CalcZombieAtkTotalUpgrade, 10), 1e-5f) << level;
    }
    // Negative zero equals zero in a comparison, so the sign itself is looked at.
    EXPECT_FALSE(std::signbit(CalcZombieAtkIntervalUpgrade(1, 3)));
}

TEST(Balance, FormulasGrowWithTheLevel) {
    ABFormula ab;
    ab.A = 2, ab.B = 3;
    AddProportionalFormula add;
    add.Para = 1.5f;
    MulProportionalFormula mul;
    mul.Para = 0.1f;
    PowerFormula power;
    power.Para = 1.1f;
    // The first two curves pay no heed to the base of 10. The others take a share of it: 10 * 0.1
    // * 2 is 2, and 10 * (1.1 * 1.1 - 1) is 2.1. Labels get no base, so these two show the share
    // in percent.
    const struct {
        const Formula& Curve;
        float AtLevel2Of10;
        const char* Label;
    } cases[] = {{ab, 16, "16"}, {add, 3, "3"}, {mul, 2, "20%"}, {power, 2.1f, "21%"}};
    for (const auto& [curve, value, label] : cases) {
        EXPECT_EQ(curve.GetComputeValue(10, 0), 0) << label;
        EXPECT_NEAR(curve.GetComputeValue(10, 2), value, 1e-5f) << label;
        EXPECT_EQ(curve.GetUpgradeValueLabel(2), label);
    }
}

} // namespace
} // namespace Dusktide
