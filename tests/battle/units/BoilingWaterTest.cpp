/*
 * Checks a zombie that boils water over time and throws it at humans in a line. One test is about
 * who gets hit and when the first throw comes, the other about how much water can be stored while
 * nobody is there. Both read the result from the humans' health.
 */
#include "battle/units/SpecialUnits.h"

namespace Dusktide {
namespace {

constexpr const char* Boils = R"({"Class": "BoilingWaterLogicVariable", "Value": {
    "AttackRadius": 5, "ProduceInterval": 1, "BringWaterMaxValue": 2, "ClodDown": 0.5, "AtkProportion": 2}})";

struct BoilingWater : SpecialUnits {};

TEST_F(BoilingWater, ScaldsThoseWhoStandInARow) {
    // A map of its own, since a wall is needed. Rows are written from the top down, so the wall in
    // the fourth of six is at y = 2, between the cook and the human at x = 1.5.
    Dusktide::Battle battle("............\n"
                            "............\n"
                            "............\n"
                            "..#.........\n"
                            "............\n"
                            "............\n");
    const Entity cook = battle.Zombie({.At = {3.5f, 2.5f}, .Speed = 0, .Atk = 10});
    const Entity first = battle.Human({.At = {6.5f, 2.5f}, .Speed = 0});
    const Entity second = battle.Human({.At = {7.5f, 2.5f}, .Speed = 0});
    const Entity third = battle.Human({.At = {8.5f, 2.5f}, .Speed = 0});
    const Entity behindAWall = battle.Human({.At = {1.5f, 2.5f}, .Speed = 0});
    // The nearest of all, but LockHp must keep him from drawing the throw away from the row.
    battle.World.Add(battle.Human({.At = {3.5f, 3.5f}, .Speed = 0}), LockHp{});
    battle.Give(cook, Boils);
    battle.Run(28);
    EXPECT_EQ(battle.Hp(first), 100) << "it doesn't boil yet";
    battle.Run(24);
    // One throw does 10 * 2 = 20.
    for (const Entity hit : {first, second}) EXPECT_EQ(battle.Hp(hit), 80);
    for (const Entity spared : {third, behindAWall}) EXPECT_EQ(battle.Hp(spared), 100);
}

TEST_F(BoilingWater, KeepsAsMuchAsThePotHolds) {
    const Entity cook = Battle.Zombie({.At = {1.5f, 5.5f}, .Speed = 0, .Atk = 10});
    Battle.Give(cook, Boils);
    // Long enough to boil several times, yet the pot stops at BringWaterMaxValue, which is 2. Two
    // throws of 20 take 1000 down to 960.
    Battle.Run(200);
    const Entity human = Battle.Human({.At = {4.5f, 5.5f}, .Speed = 0, .Hp = 1000});
    Battle.Run(50);
    EXPECT_EQ(Battle.Hp(human), 960) << "two throws, then it has to boil again";
}

} // namespace
} // namespace Dusktide
