/*
 * Checks two ways of moving a unit: a walk to a random free place around a point, and a straight
 * flight in steps. The walks run on small drawn maps, where walls limit the choice. The flight is
 * a plain calculation on a position.
 */
#include "battle/units/UnitLogic.h"
#include "battle/Battle.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(UnitLogic, WalksGoToAFreePlaceAround) {
    Battle battle("########\n"
                  "#......#\n"
                  "#......#\n"
                  "########\n");
    const Entity unit = battle.Zombie({.At = {1.5f, 1.5f}});
    // Many seeds try many directions; most of the circle lies in the walls.
    for (uint32_t seed = 1; seed < 50; ++seed) {
        Random random(seed);
        WalkSomewhere(unit, {1.5f, 1.5f, 0}, 2, random);
    }
    battle.Run(90);
    EXPECT_GE(Distance(battle.At(unit), Float2{1.5f, 1.5f}), 2);
}

TEST(UnitLogic, WithoutAFreePlaceAWalkerStays) {
    Battle battle("###\n#.#\n###\n");
    const Entity unit = battle.Zombie({.At = {1.5f, 1.5f}});
    Random random(1);
    WalkSomewhere(unit, {1.5f, 1.5f, 0}, 2, random);
    battle.Run(1);
    // With no goal found, not even a path request may be left behind.
    EXPECT_FALSE(battle.World.Has<PathFindingParams>(unit));
}

TEST(UnitLogic, AFlightArrivesHoweverLongTheFrame) {
    Float3 at{0, 0, 7};
    EXPECT_FALSE(FlyTo(at, {3, 4, 0}, 2.5f));
    // The way is 5 long, so a step of 2.5 ends halfway. The height of 7 stays, whatever the
    // target's.
    EXPECT_EQ(at, (Float3{1.5f, 2, 7}));
    EXPECT_TRUE(FlyTo(at, {3, 4, 0}, 100));
    EXPECT_EQ(at, (Float3{3, 4, 7}));
    // A step of 0 still counts as arrival when already there.
    EXPECT_TRUE(FlyTo(at, {3, 4, 0}, 0));
}

} // namespace
} // namespace Dusktide
