/*
 * Checks a rooted zombie that strikes the nearest humans around it at a steady interval and slows
 * them. The first test surrounds it with those it may hit and those it must pass over; the second
 * makes sure that neither an order to attack nor time moves it, and that its lashes end with its
 * death.
 */
#include "battle/Battle.h"
#include "battle/buffs/Buffs.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

constexpr const char* LashesTwo = R"({"Class": "BrambleLogicVariable", "Value": {
    "DamageRadius": 3, "DamageInterval": 1, "MostAtkNumber": 2, "SlowDownPercentage": 0.5, "SlowDownContinueTime": 1}})";

TEST(Bramble, LashesTheNearestThatItSees) {
    Battle battle("............\n"
                  "............\n"
                  "....#.......\n"
                  "............\n"
                  "............\n");
    const Entity bramble = battle.Zombie({.At = {5.5f, 2.5f}, .Speed = 1, .Atk = 10});
    // Added before the nearer one, so that the order of creation can't pass for the order of
    // distance. The distances are 1 for first, 2 for second and 2.4 for third.
    const Entity second = battle.Human({.At = {5.5f, 4.5f}, .Speed = 0});
    const Entity first = battle.Human({.At = {6.5f, 2.5f}, .Speed = 0});
    const Entity third = battle.Human({.At = {7.9f, 2.5f}, .Speed = 0});
    const Entity behindAWall = battle.Human({.At = {3.5f, 2.5f}, .Speed = 0});
    const Entity comrade = battle.Zombie({.At = {5.5f, 1.5f}, .Speed = 0});
    // Exactly 3 away, which no longer counts as within the radius.
    const Entity outside = battle.Human({.At = {8.5f, 2.5f}, .Speed = 0});
    // Only half a unit away, yet he must not use up one of the two places.
    battle.World.Add(battle.Human({.At = {5.5f, 3}, .Speed = 0}), LockHp{});
    battle.Give(bramble, LashesTwo);
    battle.Run(40);
    for (const Entity hit : {first, second}) {
        EXPECT_EQ(battle.Hp(hit), 90);
        EXPECT_TRUE(battle.World.Has<SlowDown>(hit));
    }
    for (const Entity spared : {third, behindAWall, comrade, outside}) EXPECT_EQ(battle.Hp(spared), 100);
    battle.World.Destroy(first);
    // With the nearest gone, third moves up into the second place for the next lash.
    battle.Run(30);
    EXPECT_EQ(battle.Hp(third), 90);
}

TEST(Bramble, StaysWhereItIsUntilItDies) {
    Battle battle;
    const Entity bramble = battle.Zombie({.At = {5.5f, 5.5f}, .Speed = 2});
    const Entity human = battle.Human({.At = {7.5f, 5.5f}, .Speed = 0, .Hp = 1000});
    battle.Give(bramble, LashesTwo);
    battle.Run();
    battle.Attack(bramble, human);
    battle.Run(40);
    EXPECT_EQ(battle.At(bramble), (Float2{5.5f, 5.5f}));
    // A single lash of 10, although it was told to attack as well.
    EXPECT_EQ(battle.Hp(human), 990);
    battle.Hit(bramble, 1000).Run(60);
    EXPECT_EQ(battle.Hp(human), 990);
}

} // namespace
} // namespace Dusktide
