/*
 * Grows organs around a boss on a ward and watches what they do: lumps spread mud and bear
 * defenders, eyes strike or silence, mouths heal and choke, and a special mouth spits out new
 * organs. The tests place organs with Organ instead of waiting for her to grow them, and push her
 * towards sleep with Unsettle. Organs depend on their parent, and her life depends on the lump
 * left bare while she sleeps, so many checks ask what vanishes along with what.
 */
#include "battle/bosses/Mother.h"

#include "battle/units/SpecialUnits.h"
#include "battle/units/UnitFactory.h"
#include "battle/world/LevelAttempt.h"

namespace Dusktide {
namespace {

std::string Ward() {
    std::string map;
    for (int y = 0; y < 40; ++y) map += std::string(30, '.') + "\n";
    return map;
}

struct MotherBoss : SpecialUnits {
    static constexpr int Second = 30; // frames
    // Spawned once the base has built the battle and before the constructor's body runs its two
    // frames, so she is set up when a test begins.
    Entity Boss = UnitFactory::SpawnUnitEntity(Constant::HumanTeamId, 57, {15.5f, 35.5f, 0});

    MotherBoss() : SpecialUnits(Ward()) { Battle.Run(2); }
    // Without a parent the organ belongs to the boss herself. The entity is created at the origin,
    // and PlaceOrgan gives it its place and its style.
    Entity Organ(OrganStyle style, int level, Float2 at, Entity parent = {}) {
        const Entity organ = Battle.World.Create(Translation{}, LocalToWorld{}, Rotation{}, Scale{{1, 1, 1}});
        PlaceOrgan(Battle.World, organ, parent ? parent : Boss, style, level, {at.X, at.Y, 0});
        return organ;
    }
    Entity Victim(Float2 at, float hp = 1000) { return Battle.Zombie({.At = at, .Speed = 0, .Hp = hp}); }
    template <class T> int Count() { return Battle.World.Count(With<T>); }
    template <class T> bool Has(Entity entity) { return Battle.World.Has<T>(entity); }
    // Takes a positive amount and appends it as a negative change. It counts only once a frame has
    // run.
    void Unsettle(float by) { Battle.World.Append(Boss, MotherBodyStabilityEvent{-by}); }
};

TEST_F(MotherBoss, LiesInMudThatGrowsAndEats) {
    const Entity lump = Organ(OrganStyle::Lump, 1, {10.5f, 20.5f});
    Battle.Run(4 * Second);
    EXPECT_EQ(Count<MeatMudData>(), 9);
    const Entity victim = Victim({11.5f, 20.5f});
    Battle.Run(Second);
    EXPECT_LT(Battle.Hp(victim), 850);
    EXPECT_TRUE(Has<SlowDown>(victim));
    Battle.World.Destroy(lump);
    Battle.Run(3);
    EXPECT_EQ(Count<MeatMudData>(), 0);
}

TEST_F(MotherBoss, GrowsNothingOverHerJars) {
    Battle.World.Create(Translation{{11.5f, 20.5f, 0}}, LocalToWorld{}, Rotation{}, BoundsData{}, Target{},
                        TeamId{Constant::StaticTeamId}, MotherNodeData{NodeGrade::A});
    Battle.Run(2);
    Organ(OrganStyle::Lump, 1, {10.5f, 20.5f});
    Battle.Run(4 * Second);
    // The jar stands one cell beside the lump, where one of the usual nine patches would be: 9 - 1
    // = 8.
    EXPECT_EQ(Count<MeatMudData>(), 8);
}

TEST_F(MotherBoss, TakesAllThatSheBoreWithHer) {
    Organ(OrganStyle::SpecialMouth, 1, {15.5f, 33.5f});
    Organ(OrganStyle::Lump, 3, {10.5f, 20.5f});
    // Takes 60 of her 100. The 40 that are left must still be shown after her death.
    Unsettle(60);
    Battle.Run(8 * Second);
    Battle.Hit(Boss, 1e8f).Run(5);
    EXPECT_EQ(LevelAttempt::Current().CustomGoalValues["BodyStability value"], 40) << "it is still on the screen";
    Battle.Run(3 * Second);
    EXPECT_TRUE(IsDead(Boss));
    EXPECT_EQ(Count<SproutData>(), 0);
    EXPECT_EQ(Battle.World.Count(With<HumanData>, Without<Dead>), 0);
    // A long wait, to see that nothing sprouts later from what was growing when she died.
    Battle.Run(30 * Second);
    EXPECT_EQ(Count<SproutData>(), 0);
}

TEST_F(MotherBoss, CanStillBeFacedWhenNobodyHasMindedHer) {
    Organ(OrganStyle::SpecialMouth, 1, {15.5f, 33.5f});
    for (const float x : {5.5f, 15.5f, 25.5f}) Organ(OrganStyle::Lump, 2, {x, 25.5f});
    Battle.Run(150 * Second);
    // What grows depends on chance and time, so only upper limits are checked, for the organs and
    // for the defenders.
    EXPECT_LE(Count<SproutData>(), 12);
    EXPECT_LE(Count<HumanData>(), 30);
}

TEST_F(MotherBoss, IsUnsettledWhenHerDefendersFall) {
    Organ(OrganStyle::Lump, 2, {10.5f, 20.5f});
    Battle.Run(6 * Second);
    const auto born = Battle.World.Entities(With<ParentOrgan>);
    ASSERT_EQ(born.size(), 1u);
    const float before = Battle.Get<Mother>(Boss).BodyStability;
    // The twenty frames would let a fallen defender be counted again in a later one, but only 5
    // may be lost.
    Battle.Hit(born[0], 1e6f).Run(20);
    EXPECT_EQ(Battle.Get<Mother>(Boss).BodyStability, before - 5) << "once for each";
}

TEST_F(MotherBoss, LeavesOneLumpBareWhileSheSleeps) {
    const Entity core = Organ(OrganStyle::Lump, 3, {4.5f, 20.5f}), other = Organ(OrganStyle::Lump, 3, {26.5f, 20.5f});
    const Entity eye = Organ(OrganStyle::Eye, 1, {15.5f, 20.5f});
    const Entity victim = Victim({17.5f, 20.5f});
    Battle.Run(3);
    Battle.Hit(core, 1e6f).Run(3);
    ASSERT_TRUE(Battle.World.Exists(core)) << "nobody can hurt it";
    // All of her stability at once, which puts her to sleep.
    Unsettle(100);
    Battle.Run(6 * Second);
    EXPECT_TRUE(Has<BossIntent>(Boss));
    EXPECT_EQ(Battle.Hp(victim), 1000) << "the eye sleeps too";
    // Unequal means that exactly one of the two is bare, whichever she has left so.
    EXPECT_NE(Has<LockHp>(core), Has<LockHp>(other));
    Battle.Run(2 * Second);
    EXPECT_FALSE(Has<BossIntent>(Boss));
    EXPECT_TRUE(Has<LockHp>(core) && Has<LockHp>(other));
    EXPECT_EQ(Battle.Get<Mother>(Boss).BodyStability, 100);

    Unsettle(100);
    Battle.Run(Second);
    const float hp = Battle.Hp(Boss);
    // The choice may differ from one sleep to the next, so the bare lump is looked up before the
    // blow.
    Battle.Hit(Has<LockHp>(core) ? other : core, 1e6f).Run(6);
    // Losing the lump costs her a quarter of her full health, not of what she has left.
    EXPECT_NEAR(Battle.Hp(Boss), hp - 0.25f * Battle.Get<HPData>(Boss).Hp.OriginalValue, 1);
    // This eye was placed without a parent and so hangs on the boss. It outlives the lump.
    EXPECT_TRUE(Battle.World.Exists(eye));
}

TEST_F(MotherBoss, SeesWhoComesNear) {
    // Here the eye is a child of the lump, though far from it, so it has to go when the lump is
    // destroyed.
    const Entity lump = Organ(OrganStyle::Lump, 1, {3.5f, 3.5f}), eye = Organ(OrganStyle::Eye, 1, {10.5f, 20.5f}, lump);
    // They stand 4 and 6 away from the eye, which puts its reach between the two.
    const Entity near = Victim({14.5f, 20.5f}), far = Victim({16.5f, 20.5f});
    Battle.Run(7 * Second);
    EXPECT_EQ(Battle.Hp(near), 750);
    EXPECT_EQ(Battle.Hp(far), 1000);
    Battle.World.Destroy(lump);
    Battle.Run(4);
    EXPECT_FALSE(Battle.World.Exists(eye));

    Organ(OrganStyle::Eye, 2, {20.5f, 20.5f});
    const Entity tooClose = Victim({22.5f, 20.5f}, 1e6f), beside = Victim({20.5f, 23.5f}, 1e6f);
    Battle.Run(10 * Second);
    EXPECT_TRUE(IsDead(tooClose));
    EXPECT_FALSE(IsDead(beside));
}

TEST_F(MotherBoss, HealsBeforeSheChokes) {
    Organ(OrganStyle::Mouth, 1, {10.5f, 20.5f});
    const Entity victim = Victim({13.5f, 20.5f});
    // Below its full 1000, so that the healing can be seen before the choking takes 750.
    SetHp(victim, 400);
    Battle.Run(17 * Second);
    EXPECT_EQ(Battle.Hp(victim), 1000);
    Battle.Run(5 * Second);
    EXPECT_EQ(Battle.Hp(victim), 250);
}

TEST_F(MotherBoss, SilencesThePlayer) {
    Organ(OrganStyle::Eye, 3, {10.5f, 20.5f});
    int seals = 0;
    const int listener = SealControls::Happens.Add(nullptr, [&](const SealControls& seal) {
        ++seals;
        // Either two slots and no skill, or one skill and no slot. Both at once would give more
        // than 2.
        EXPECT_EQ(seal.Slots + 2 * seal.Skills, 2);
    });
    Battle.Run(33 * Second);
    // The listener refers to the local counter, so it must go before the test ends.
    SealControls::Happens.Remove(listener);
    EXPECT_EQ(seals, 2);
}

TEST_F(MotherBoss, SpitsOutNewOrgansAndFeedsThem) {
    Organ(OrganStyle::SpecialMouth, 1, {15.5f, 33.5f});
    Battle.Run(26 * Second);
    // The special mouth itself and three new ones, which have to be lumps nine seconds later.
    EXPECT_EQ(Count<SproutData>(), 4);
    Battle.Run(9 * Second);
    const auto lumps = Battle.World.Entities(With<OrganLumpData>);
    ASSERT_EQ(lumps.size(), 3u);
    Battle.Run(24 * Second); // a minute brings enough for two of them
    int grown = 0;
    for (const Entity lump : lumps) grown += Battle.Get<SproutData>(lump).Level == 2;
    EXPECT_EQ(grown, 2);
}

TEST_F(MotherBoss, IsHurtByHerBestNodes) {
    Battle.World.Create(Translation{}, LocalToWorld{}, MotherNodeData{NodeGrade::S});
    const float hp = Battle.Hp(Boss);
    Battle.Run(61 * Second);
    EXPECT_EQ(Battle.Hp(Boss), hp);
    Battle.Run(30 * Second);
    EXPECT_NEAR(Battle.Hp(Boss), 0.75f * hp, 1);
    // Three minutes in all. The node hurts her only once, so her health must stay where it was
    // after a minute and a half.
    Battle.Run(90 * Second);
    EXPECT_NEAR(Battle.Hp(Boss), 0.75f * hp, 1);
}

} // namespace
} // namespace Dusktide
