/*
 * Follows a boss through his cycle of marked lane, charge and oil, and through the turn at low
 * health, after which he charges once more and then keeps to oil and fire. The tests read his
 * state from components: ChargeMark for the lane, VehicleData for the charge, OilTerrain and
 * FireTerrain for what he leaves. Since the stages follow one another, most tests wait for one of
 * them with Until before they act or check the next.
 */
#include "battle/ai/BehaviorEvaluate.h"
#include "battle/bosses/Charge.h"
#include "battle/combat/WeaponData.h"
#include "battle/hazards/FireTerrain.h"
#include "battle/hazards/OilTerrainSystem.h"
#include "battle/movement/VehicleData.h"
#include "battle/units/SpecialUnits.h"
#include "battle/units/UnitFactory.h"

namespace Dusktide {
namespace {

// A square that holds all places where his charges end.
std::string Arena() {
    std::string map;
    for (int y = 0; y < 30; ++y) map += std::string(40, '.') + "\n";
    return map;
}

struct KnightThugs : SpecialUnits {
    static constexpr int Second = 30; // frames
    Entity Boss;

    // The second argument shifts the 40 by 30 map, so that his place at (0.5, -10.5) lies well
    // inside it.
    KnightThugs() : SpecialUnits(Arena(), {-15, -28}) {
        constexpr int knightThug = 50;
        Boss = UnitFactory::SpawnUnitEntity(Constant::HumanTeamId, knightThug, {0.5f, -10.5f, 0});
    }
    // Only sets the health. The turn itself comes in the frames that follow, so a test has to run
    // some before it looks.
    void TurnHim() { SetHp(Boss, 0.15f * Battle.Get<HPData>(Boss).Hp.OriginalValue); }
    template <class T> int Count() { return Battle.World.Count(With<T>); }
    bool Charges() { return Battle.World.Has<VehicleData>(Boss); }
    // Stops at the very frame in which the condition first holds, so the caller can act on that
    // moment.
    template <class Condition> bool Until(int seconds, const Condition& condition) {
        for (int frame = 0; frame < seconds * Second; ++frame) {
            if (condition()) return true;
            Battle.Run();
        }
        return false;
    }
};

TEST_F(KnightThugs, ShowWhereTheyWillChargeAndTrampleWhoStaysThere) {
    Battle.Run(Second / 2);
    EXPECT_GT(Count<ChargeMark>(), 3) << "the lane";
    // With the half second before, 2.5 seconds have gone by without a charge. It has to begin
    // within the next one.
    Battle.Run(2 * Second);
    EXPECT_FALSE(Charges()) << "the first time there is time to read it";
    ASSERT_TRUE(Until(1, [&] { return Charges(); }));
    Battle.Run(Second / 2);
    // Put right before him while he is already moving. Three frames are enough, since being run
    // over kills whatever the health.
    const Entity inTheWay = Battle.Zombie({.At = Battle.At(Boss) + Float2{0, 0.5f}, .Speed = 0, .Hp = 10'000});
    Battle.Run(3);
    EXPECT_TRUE(IsDead(inTheWay));
    EXPECT_GT(Count<FireTerrain>(), 0);
    ASSERT_TRUE(Until(15, [&] { return !Charges(); }));
    EXPECT_FALSE(Battle.World.Has<Sprint>(Boss));
    EXPECT_TRUE(Until(4, [&] { return Count<OilTerrain>() == 6; })) << "oil follows each charge";
}

TEST_F(KnightThugs, RunAlongTheirLane) {
    // Off to the side, to tempt him away from the lane once it is drawn.
    Battle.Zombie({.At = Battle.At(Boss) + Float2{6, -3}, .Speed = 0, .Hp = 10'000});
    ASSERT_TRUE(Until(4, [&] { return Count<ChargeMark>() > 0; }));
    const Float2 from = Battle.At(Boss);
    ASSERT_TRUE(Until(4, [&] { return Charges(); }));
    EXPECT_LT(Distance(Battle.At(Boss), from), 0.2f) << "he doesn't leave it for his prey";
    std::vector<Float2> way;
    ASSERT_TRUE(Until(15, [&] {
        way.push_back(Battle.At(Boss));
        return !Charges();
    }));
    // The way turned by 90 degrees and cut to length 1. Its dot product with a step from the start
    // is the distance from the straight line: a way of (3, 4) gives (-0.8, 0.6). He must have
    // moved, or the length would be zero.
    const Float2 whole = way.back() - from, aside = Float2{-whole.Y, whole.X} / Length(whole);
    for (const Float2 at : way) EXPECT_LT(std::abs(Dot(at - from, aside)), 0.6f);
    const auto isThere = [&](Float3 point) { return Distance(point.Xy(), way.back()) < 1; };
    EXPECT_TRUE(std::ranges::any_of(BrutalChargePoints, isThere));
    Battle.Run(2);
    EXPECT_EQ(Count<ChargeMark>(), 0);
}

TEST_F(KnightThugs, NeverChargeToWhereTheyStand) {
    const auto announces = [&] {
        const auto* intent = Battle.World.TryGet<BossIntent>(Boss);
        return intent && std::string_view(intent->Name) == "[Boss.Charge]";
    };
    for (int charge = 0; charge < 12; ++charge) {
        ASSERT_TRUE(Until(600, announces));
        // A goal at his own place would leave a lane without length, and so hardly a mark.
        EXPECT_GT(Count<ChargeMark>(), 2) << "his charge " << charge;
        // Waits for this announcement to end, or the next round would count the same charge again.
        ASSERT_TRUE(Until(20, [&] { return !announces(); }));
    }
}

TEST_F(KnightThugs, ChargeForTenSecondsWhereAScriptLeadsThem) {
    // Added before the first frame, so that even his first charge is led by the script and has no
    // lane to show.
    Battle.World.Add(Boss, BehaviorEvaluate{});
    ASSERT_TRUE(Until(4, [&] { return Charges(); }));
    EXPECT_EQ(Count<ChargeMark>(), 0) << "nobody knows where to";
    // Still charging after nine seconds and done within two more, which puts the ten seconds
    // between the two checks.
    Battle.Run(9 * Second);
    EXPECT_TRUE(Charges());
    EXPECT_TRUE(Until(2, [&] { return !Charges(); }));
    EXPECT_TRUE(Until(4, [&] { return Count<OilTerrain>() == 6; }));
}

TEST_F(KnightThugs, LoadFasterAndChargeOnceWhenTheyTurn) {
    // Six puddles mean that the first charge is over, so the one awaited below belongs to the
    // turn.
    ASSERT_TRUE(Until(20, [&] { return Count<OilTerrain>() == 6; }));
    TurnHim();
    Battle.Run(3);
    EXPECT_EQ(Battle.Get<GunData>(Battle.Get<LinkWeaponData>(Boss).WeaponEntity).ReloadTime, 1.5f);
    ASSERT_TRUE(Until(3, [&] { return Charges(); }));
    ASSERT_TRUE(Until(20, [&] { return !Charges(); }));
    EXPECT_FALSE(Until(60, [&] { return Charges(); })) << "from now on only oil and fire";
}

TEST_F(KnightThugs, BurnTheirOilWhenThereIsMuchOfIt) {
    TurnHim();
    const auto burningOil = [&] { return Battle.World.Count(With<OilTerrain, FireTerrain>); };
    ASSERT_TRUE(Until(60, [&] { return Count<OilTerrain>() > 10; }));
    // One puddle disappears before he sets fire to them. The others must burn all the same.
    Battle.World.Destroy(Battle.World.Entities(With<OilTerrain>).front());
    EXPECT_TRUE(Until(20, [&] { return burningOil() > 0; }));
}

TEST_F(KnightThugs, LeaveNothingBehind) {
    TurnHim();
    ASSERT_TRUE(Until(60, [&] { return Count<OilTerrain>() > 6; }));
    Battle.Hit(Boss, 1e6f).Run(6);
    ASSERT_TRUE(IsDead(Boss));
    EXPECT_EQ(Effects(SpriteSheetParticleValue::HeroDyingThunder), 1);
    // No count can be negative, so a sum of zero means that each of the three is zero.
    EXPECT_EQ(Count<OilTerrain>() + Count<FireTerrain>() + Count<BelongsTo>(), 0);
    // Anything that was still on its way when he fell would show up in these seconds.
    Battle.Run(5 * Second);
    EXPECT_EQ(Count<OilTerrain>() + Count<FireTerrain>() + Count<BelongsTo>(), 0);
}

} // namespace
} // namespace Dusktide
