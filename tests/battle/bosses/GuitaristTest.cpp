/*
 * Checks a guitarist's charge along a marked lane, the sword he draws at low health, and the whirl
 * that pulls in and cuts those around him. Each attack is checked twice, first while it is only
 * announced and must not hurt, then after it has struck. Bleed brings him to the health at which
 * the sword comes out.
 */
#include "battle/bosses/Bosses.h"
#include "battle/movement/VehicleData.h"

namespace Dusktide {
namespace {

struct Guitarists : Bosses {
    Guitarists() : Bosses(51) {}
    // He carries VehicleData only while he charges, so its presence tells when a charge begins and
    // ends.
    bool Runs() { return Battle.World.Has<VehicleData>(Boss); }
};

TEST_F(Guitarists, RunOverWhoeverStandsOnTheLaneToTheirVictim) {
    const Entity victim = Victim({4, 0.3f}), aside = Victim({2, 6});
    ASSERT_TRUE(Until(8, [&] { return Count<ChargeMark>() > 3; }));
    EXPECT_FALSE(Runs()) << "there is time to step aside";
    ASSERT_TRUE(Until(2, [&] { return Runs(); }));
    ASSERT_TRUE(Until(4, [&] { return !Runs(); })) << "none lasts longer than three seconds";
    EXPECT_TRUE(IsDead(victim) || !Battle.World.Exists(victim));
    EXPECT_FALSE(IsDead(aside));
    Battle.Run(2);
    EXPECT_EQ(Count<ChargeMark>(), 0);
}

TEST_F(Guitarists, DrawTheSwordOnceWhenTheyBleed) {
    const SpeedData before = Battle.Get<SpeedData>(Boss);
    Bleed(0.35f);
    Battle.Run(5 * Second);
    // Measured against the original value, five seconds later: a second draw that multiplied again
    // would give 2.25 instead of 1.5.
    EXPECT_FLOAT_EQ(Battle.Get<SpeedData>(Boss).BasicValue.CurrentValue, 1.5f * before.BasicValue.OriginalValue);
    EXPECT_FLOAT_EQ(Battle.Get<DefenseData>(Boss).Value, 0.15f);
}

TEST_F(Guitarists, DrawInAndCutEverybodyAroundThemWhoeverItIs) {
    Bleed(0.3f);
    ASSERT_TRUE(Until(120, [&] { return Intends("[Boss.Whirl]"); }));
    const Float2 at = Battle.At(Boss);
    const Entity zombie = Victim({1.5f, 0}), far = Victim({3, 0});
    const Entity friendly = Battle.Human({.At = at - Float2{1.5f, 0}, .Speed = 0, .Hp = 10'000});
    Battle.Run(Second / 2);
    EXPECT_FLOAT_EQ(Battle.Hp(zombie), 10'000) << "the ground has warned them";
    Battle.Run(2 * Second);
    EXPECT_LT(Battle.Hp(zombie), 10'000);
    EXPECT_LT(Battle.Hp(friendly), 10'000);
    EXPECT_FLOAT_EQ(Battle.Hp(far), 10'000);
    // It was placed 1.5 away with speed 0, so a smaller distance means that the whirl has drawn it
    // in.
    EXPECT_LT(Distance(Battle.At(zombie), Battle.At(Boss)), 1.5f);
}

} // namespace
} // namespace Dusktide
