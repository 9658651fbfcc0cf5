/*
 * Checks zombies that wander off, pay the player energy in four instalments and then die. The
 * settings are the same throughout except for the weights, which decide on the pace and on what
 * the last payment is. The fixture empties the player's energy first, so the balance is what the
 * walkers paid.
 */
#include "battle/units/SpecialUnits.h"

namespace Dusktide {
namespace {

struct Sleepwalkers : SpecialUnits {
    Sleepwalkers() { Player.SetCurrencyValue(CurrencyType::Energy, 0); }
    // The luck goes in last, right before the closing braces, so it must not end with a comma.
    Entity Send(const std::string& luck) {
        const Entity walker = Battle.Zombie();
        Battle.Give(walker, (R"({"Class": "EnergyNucleationLogicVariable", "Value": {
            "MinMoveCell": 1, "PathFindingSuccessWaitTime": 1,
            "FirstAddWaitTime": 1, "FirstAddEnergy": 1, "SecondAddWaitTime": 1, "SecondAddEnergy": 2,
            "ThirdAddWaitTime": 1, "ThirdAddEnergy": 3, "LastAddWaitTime": 1, "LastAddEnergy": 4,
            "StarDustRange": [5, 6], )" +
                             luck + "}}")
                                .c_str());
        return walker;
    }
    double Energy() const { return Player.GetCurrencyValue(CurrencyType::Energy); }
};

TEST_F(Sleepwalkers, PayFourTimesAndLieDown) {
    const Entity walker = Send(R"("EnergyDoubleWeight": 100)");
    const Entity human = Battle.Human({.At = {6, 5.5f}, .Speed = 0});
    std::vector<double> paid;
    for (int frame = 0; frame < 30 * 20 && !IsDead(walker); ++frame) {
        Battle.Run();
        // Notes the balance each time it grows, so paid holds running totals and not single
        // payments.
        if (paid.empty() ? Energy() > 0 : Energy() > paid.back()) paid.push_back(Energy());
    }
    // The steps are 1, 2, 3 and 8, the last being 4 doubled.
    EXPECT_EQ(paid, (std::vector<double>{1, 3, 6, 14}));
    EXPECT_TRUE(IsDead(walker));
    EXPECT_GT(Distance(Battle.At(walker), Float2{5.5f, 5.5f}), 0.5f);
    EXPECT_EQ(Battle.Hp(human), 100);
}

TEST_F(Sleepwalkers, TheLastPaymentMayBeStardust) {
    Send(R"("GetStarDustWeight": 100)");
    Battle.Run(30 * 20);
    EXPECT_EQ(Energy(), 6);
    // The first three payments make 6 and the fourth is replaced. The range of 5 to 6 gives 5, so
    // its upper end is left out.
    EXPECT_EQ(Found, (Finds{{CurrencyType::Stardust, 5}}));
}

TEST_F(Sleepwalkers, TheFallenPayNothing) {
    const Entity walker = Send(R"("EnergyDoubleWeight": 100)");
    // Killed after 30 frames, before the first payment is due; the long run afterwards would show
    // one that still came.
    Battle.Run(30).Hit(walker, 1000).Run(300);
    EXPECT_EQ(Energy(), 0);
}

TEST_F(Sleepwalkers, DrawAPaceForEachWay) {
    const struct {
        const char* Weights;
        float Pace;
    } cases[] = {{R"("DoubleSpeedWeight": 100)", 2},
                 {R"("ThreeFourthsSpeedWeight": 100)", 0.75f},
                 {R"("GetStarDustWeight": 0)", 1}};
    for (const auto& test : cases) {
        const Entity walker = Send(test.Weights);
        Battle.Run();
        EXPECT_EQ(Battle.Get<SpeedData>(walker).Value(), test.Pace);
    }
}

} // namespace
} // namespace Dusktide
