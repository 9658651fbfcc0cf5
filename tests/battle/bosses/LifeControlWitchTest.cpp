/*
 * Checks how a witch drains zombies, takes five lives when her health is low, and weakens those
 * near her. Victims are placed either before a skill is announced or during the announcement, and
 * are looked at before and after it strikes. Bleed lowers her health, both to leave room for
 * healing and to set off the taking of lives.
 */
#include "battle/bosses/Bosses.h"

namespace Dusktide {
namespace {

struct LifeControlWitches : Bosses {
    LifeControlWitches() : Bosses(54) {}
};

TEST_F(LifeControlWitches, DrainAQuarterOfEveryZombieAroundThemAndHealByIt) {
    Bleed(0.5f);
    const Entity near = Victim({6, 0}, 300), far = Victim({7.5f, 0}, 300);
    const Entity human = Battle.Human({.At = Battle.At(Boss) + Float2{2, 0}});
    // She gains what the zombies lose: a quarter of 300 is 75. The far zombie and the human give
    // nothing, so 75 is all.
    const float before = Battle.Hp(Boss);
    Battle.Run(Second / 2);
    EXPECT_FLOAT_EQ(Battle.Hp(near), 300) << "the ground has warned them";
    Battle.Run(Second);
    EXPECT_FLOAT_EQ(Battle.Hp(near), 225);
    EXPECT_FLOAT_EQ(Battle.Hp(far), 300);
    EXPECT_FLOAT_EQ(Battle.Hp(human), 100);
    EXPECT_NEAR(Battle.Hp(Boss), before + 75, 1);
}

TEST_F(LifeControlWitches, TakeFiveLivesOnceWhenLittleIsLeftOfThem) {
    Battle.Run(2 * Second); // without anybody whom she could drain
    std::vector<Entity> crowd;
    // Seven in a narrow row, all near her, so that two must be left over when she takes five.
    for (int i = 0; i < 7; ++i) crowd.push_back(Victim({0.2f * static_cast<float>(i), 1}));
    const auto fallen = [&] { return std::ranges::count_if(crowd, [&](Entity zombie) { return IsDead(zombie); }); };
    Battle.Run(2);
    Bleed(0.2f);
    Battle.Run(Second / 2);
    EXPECT_EQ(fallen(), 0) << "the ground has warned them";
    Battle.Run(Second);
    EXPECT_EQ(fallen(), 5);
    EXPECT_NEAR(Share(Boss), 0.35f, 0.01f);
    EXPECT_TRUE(Battle.Get<BossTurn>(Boss).HasBegun) << "however she has healed";
    // Puts her below the mark a second time. The five already fallen must remain the only ones.
    Bleed(0.2f);
    Battle.Run(2 * Second);
    EXPECT_EQ(fallen(), 5);
}

TEST_F(LifeControlWitches, WarnAnewOfWhatTheirTurnHasInterrupted) {
    ASSERT_TRUE(Until(120, [&] { return Intends("[Boss.Weaken]"); }));
    Bleed(0.2f);
    Battle.Run(Second + 5);
    EXPECT_FALSE(Battle.World.Has<BossIntent>(Boss)) << "the lives are taken";
    // Placed after the interrupted announcement has gone. If the weakening simply went on where it
    // stopped, this zombie would be slowed without a warning.
    const Entity zombie = Victim({1, 0});
    Battle.Run(Second);
    EXPECT_FALSE(Battle.World.Has<SlowDown>(zombie)) << "nothing has warned it";
}

TEST_F(LifeControlWitches, SlowWhomTheyWeakenForGood) {
    ASSERT_TRUE(Until(120, [&] { return Intends("[Boss.Weaken]"); }));
    const Entity zombie = Victim({1, 0});
    Battle.Run(Second + 5);
    ASSERT_TRUE(Battle.World.Has<SlowDown>(zombie));
    // A time of -1 stands for a slowdown that doesn't run out.
    EXPECT_EQ(Battle.Get<SlowDown>(zombie).Time, -1);
    EXPECT_FLOAT_EQ(Battle.Get<AttackData>(zombie).AttackInterval(), 1.25f);
}

} // namespace
} // namespace Dusktide
