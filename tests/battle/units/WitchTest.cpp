/*
 * Checks a zombie that heals others with its own blood. It pays hit points for a pool when a
 * comrade is badly hurt, and the pool then heals whoever of its side is near. The tests also cover
 * where it walks, that it doesn't attack, and the separate function that shares blood evenly
 * within a circle.
 */
#include "battle/units/SpecialUnits.h"
#include "battle/units/UnitFactory.h"
#include "battle/units/UnitSkills.h"

namespace Dusktide {
namespace {

struct Witches : SpecialUnits {
    Entity Witch = Battle.Zombie({.At = {2.5f, 5.5f}, .Speed = 0});
    Entity Hurt = Battle.Zombie({.At = {5.5f, 5.5f}, .Speed = 0, .Hp = 1000});
    Entity Enemy = Battle.Human({.At = {5.5f, 6.5f}, .Speed = 0, .Hp = 1000});

    Witches() {
        Battle.Give(Witch, R"({"Class": "WitchLogicVariable"})");
        Battle.Give(Witch, R"({"Class": "DedicationLogicVariable", "Value": {"ColdDown": 1, "BloodBottleNumber": 1}})");
        // A tenth of its hit points: worse off than any zombie that gets healed, so help going to
        // the wrong side would show.
        SetHp(Enemy, 100);
    }
};

TEST_F(Witches, PayWithTheirOwnBloodForWhoeverIsBadlyHurt) {
    const Entity injured = Battle.Zombie({.At = {4.5f, 4.5f}, .Speed = 0});
    // This mark keeps a unit from being healed, though at 40 of 100 it lies near enough.
    Battle.World.Add(injured, SeriousInjury{});
    SetHp(injured, 40);
    SetHp(Hurt, 310);
    Battle.Run(40);
    EXPECT_EQ(Battle.Hp(Witch), 100) << "nobody is hurt enough";
    // The limit is 30 percent and includes it: 310 of 1000 was too healthy, 300 is not.
    SetHp(Hurt, 300);
    Battle.Run(22);
    // The bottle costs her 40 of her 100.
    EXPECT_EQ(Battle.Hp(Witch), 60);
    Battle.Run(90);
    EXPECT_NEAR(Battle.Hp(Hurt), 375, 5);
    EXPECT_EQ(Battle.Hp(Witch), 100) << "the pool reaches her too";
    EXPECT_EQ(Battle.Hp(injured), 40);
    EXPECT_EQ(Battle.Hp(Enemy), 100);

    SetHp(Hurt, 100);
    Battle.Run(90);
    EXPECT_EQ(Battle.Hp(Hurt), 100) << "she has no bottle left";
}

TEST_F(Witches, NeverFight) {
    // With this component a unit picks its own actions, so here she could choose to attack.
    Battle.World.Add(Witch, AI::ActionHub{});
    Battle.Run(60);
    EXPECT_FALSE(Battle.World.Has<AttackAction>(Witch));
}

TEST_F(Witches, GoWhereTheHordeFights) {
    // The factory builds this one from its table row, unlike the fixture's witch, which only has
    // the two logic parts given by hand.
    const Entity witch = UnitFactory::SpawnUnitEntity(Constant::PlayerZombieTeamId, 10009, {1.5f, 1.5f, 0});
    Battle.World.Set(Hurt, Translation{{9.5f, 9.5f, 0}});
    Battle.World.Set(Enemy, Translation{{9.5f, 10, 0}});
    Battle.Run(60);
    EXPECT_LT(Distance(Battle.At(witch), Float2{1.5f, 1.5f}), 0.5f) << "all is quiet";
    Battle.Attack(Hurt, Enemy);
    Battle.Run(600);
    EXPECT_LT(Distance(Battle.At(witch), Battle.At(Hurt)), 3.5f);
}

TEST_F(Witches, SharedBloodIsTheSameForAllWithinTheCircle) {
    const Entity injured = Battle.Zombie({.At = {4.5f, 5.5f}});
    Battle.World.Add(injured, SeriousInjury{});
    SetHp(injured, 30);
    SetHp(Witch, 10);
    SetHp(Hurt, 90);
    // Both the witch and Hurt are exactly 1.5 from the centre, and the edge is outside.
    ShareOfBloodInRangeZombie(4, 5.5f, 1.5f);
    EXPECT_EQ(Battle.Hp(Witch), 10) << "on the edge";
    ShareOfBloodInRangeZombie(4, 5.5f, 1.6f);
    // The two average out, (10 + 90) / 2; the injured one is in the circle but neither gives nor
    // takes.
    EXPECT_EQ(Battle.Hp(Witch), 50);
    EXPECT_EQ(Battle.Hp(Hurt), 50);
    EXPECT_EQ(Battle.Hp(injured), 30);
    EXPECT_EQ(Battle.Hp(Enemy), 100);
}

} // namespace
} // namespace Dusktide
