/*
 * Follows one zombie through its cycle: it digs, travels below the ground unseen and with locked
 * health, comes up, rests and digs again. The fixture sets it 9 away from a human, and the tests
 * move, hold or replace that aim to see where the journey leads. LockHp tells them whether it is
 * under.
 */
#include "battle/units/SpecialUnits.h"

namespace Dusktide {
namespace {

struct Moles : SpecialUnits {
    Entity Mole = Battle.Zombie({.At = {1.5f, 5.5f}, .Speed = 1, .Hp = 100, .Atk = 10, .Interval = 10});
    Entity Human = Battle.Human({.At = {10.5f, 5.5f}, .Speed = 0, .Hp = 1000});

    Moles() {
        // Each range has equal ends, so chance plays no part: a journey is 4 long, takes 2 and
        // follows 1 after the last. The first one thus leads from 1.5 to 5.5.
        Battle.Give(Mole, R"({"Class": "MoleLogicVariable", "Value": {
            "MoveRange": {"MinValue": 4, "MaxValue": 4}, "MoveNeedTimeRange": {"MinValue": 2, "MaxValue": 2},
            "MoveIntervalRange": {"MinValue": 1, "MaxValue": 1}, "CheckRadius": 3,
            "SpecialAtkNumberOfTimes": 3, "CurrentSpecialAtkNumberOfTimes": 3, "SpecialAtkColdDown": 4,
            "SlowDownProportion": 0.5, "SlowDownContinueTime": 1}})");
        Battle.Attack(Mole, Human);
    }
    bool IsUnder() const { return Battle.World.Has<LockHp>(Mole); }
};

TEST_F(Moles, TravelBelowTheGroundWhereNothingHurtsThem) {
    Battle.Run(15);
    EXPECT_EQ(Battle.At(Mole), (Float2{1.5f, 5.5f})) << "it digs first";
    Battle.Run(10);
    EXPECT_TRUE(IsUnder());
    EXPECT_EQ(Battle.Get<SpriteColor>(Mole).Value.W, 0);
    // Ten times its health must do nothing, neither now nor once it is up again, where a blow of
    // 10 leaves 90.
    Battle.Hit(Mole, 1000).Run(10);
    EXPECT_EQ(Battle.Hp(Mole), 100);
    Battle.Run(60);
    EXPECT_FALSE(IsUnder());
    EXPECT_NEAR(Battle.At(Mole).X, 5.5f, 0.2f);
    Battle.Hit(Mole, 10).Run(10);
    EXPECT_EQ(Battle.Hp(Mole), 90);
    EXPECT_NEAR(Battle.At(Mole).X, 5.5f, 0.2f) << "above the ground it doesn't walk";
    Battle.Run(40);
    EXPECT_TRUE(IsUnder()) << "and on it goes";
}

TEST_F(Moles, StayWhereTheyAreHeld) {
    // He is 2 away, within the check radius of 3, so the dizziness alone keeps the mole back. Once
    // it is over he does get hurt.
    Battle.World.Set(Human, Translation{{3.5f, 5.5f, 0}});
    Battle.World.Add(Mole, Dizziness{2});
    Battle.Run(55);
    EXPECT_FALSE(IsUnder());
    EXPECT_EQ(Battle.At(Mole), (Float2{1.5f, 5.5f}));
    EXPECT_EQ(Battle.Hp(Human), 1000);
    Battle.Run(120);
    EXPECT_LT(Battle.Hp(Human), 1000);
}

TEST_F(Moles, GoWhereTheyAreSentBelowTheGroundToo) {
    Battle.World.Destroy(Human);
    Battle.World.Add(Mole, ActionTrend{{9.5f, 5.5f, 0}, 60});
    Battle.World.Add(Mole, ObeyEvaluate{0.9f});
    Battle.World.Remove<AttackAction>(Mole);
    Battle.World.Add(Mole, ObeyAction{});
    // The goal is 8 away, which takes two journeys of 4. The order to go there must be gone after
    // the arrival.
    Battle.Run(500);
    EXPECT_NEAR(Battle.At(Mole).X, 9.5f, 0.6f);
    EXPECT_FALSE(Battle.World.Has<ActionTrend>(Mole));
}

TEST_F(Moles, LeapOutUnderTheirVictim) {
    // At 6 away he is out of the check radius of 3 at first, but a journey to 5.5 brings the mole
    // near enough. It should therefore come up beneath him the first time.
    Battle.World.Set(Human, Translation{{7.5f, 5.5f, 0}});
    while (!IsUnder()) Battle.Run();
    while (IsUnder()) Battle.Run();
    Battle.Run(2);
    EXPECT_LT(Distance(Battle.At(Mole), Battle.At(Human)), 0.2f);
    Battle.Run(4);
    // The leap counts three times the attack of 10, so 30 are lost at one blow.
    EXPECT_EQ(Battle.Hp(Human), 970);
    EXPECT_TRUE(Battle.World.Has<SlowDown>(Human));
}

TEST_F(Moles, LeapNotIntoAWall) {
    Battle.World.Set(Human, Translation{{7.5f, 5.5f, 0}});
    // Blocks the cell from 7 to 8, in which he stands, so the mole has to stay left of 7 although
    // he is within reach.
    MapSystem::PathFindingGrid.SetGridObject(7, 5, {false, Constant::BlockCost}); // a script leads him through it
    Battle.Run(300);
    EXPECT_LT(Battle.At(Mole).X, 7);
}

} // namespace
} // namespace Dusktide
