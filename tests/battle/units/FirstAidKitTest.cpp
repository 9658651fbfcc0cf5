/*
 * Follows one human with two first aid kits through damage and healing, and checks when a kit is
 * used, how much it gives and that the supply ends. Health is set directly, with no enemy around.
 */
#include "battle/Battle.h"
#include "battle/buffs/Buffs.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(FirstAidKit, HealsBelowItsThresholdOneKitAfterTheOther) {
    Battle battle;
    const Entity human = battle.Human({.Speed = 0});
    const auto setHp = [&](float hp) { battle.World.Edit<HPData>(human)->Hp.CurrentValue = hp; };
    battle.Give(human, R"({"Class": "FirstAidKitLogicVariable", "Value": {"Count": 2, "UseThreshold": 0.5}})");
    // Exactly the threshold of 0.5, which is not yet below it.
    setHp(50);
    battle.Run(40);
    EXPECT_EQ(battle.Hp(human), 50);

    setHp(15);
    battle.Run(3);
    EXPECT_TRUE(battle.World.Has<Heal>(human));
    battle.Run(32);
    // One kit gives about 30, from 15 to 45. That is still below 50, so the second follows after a
    // pause and leads to 75.
    EXPECT_NEAR(battle.Hp(human), 45, 1);
    EXPECT_FALSE(battle.World.Has<Heal>(human)) << "it catches its breath first";
    battle.Run(65);
    EXPECT_NEAR(battle.Hp(human), 75, 2);
    setHp(10);
    battle.Run(90);
    EXPECT_EQ(battle.Hp(human), 10) << "there are no more";
}

} // namespace
} // namespace Dusktide
