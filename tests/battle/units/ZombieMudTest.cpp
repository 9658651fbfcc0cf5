/*
 * Checks a zombie covered in mud, alive and dead. Its blows slow the victim's attacks for a time,
 * and its death blinds the enemies in a box around the body, who then often miss. Both effects are
 * components or values on the victim, so the tests read them there and wait for them to run out.
 */
#include "battle/Battle.h"
#include "battle/buffs/Buffs.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

constexpr const char* Mud = R"({"Class": "ZombieMudLogicVariable", "Value": {
    "IncreaseAttackInterval": 1, "IncreaseAttackIntervalEffectTime": 1.5,
    "Range": [4, 2], "BlindingTime": 3, "MissProbability": 0.8}})";

TEST(ZombieMud, SlowsTheBlowsOfWhomItHitsForAWhile) {
    Battle battle;
    const Entity mudman = battle.Zombie({.At = {5.5f, 5.5f}, .Speed = 0, .Hp = 1000});
    const Entity human = battle.Human({.At = {6, 5.5f}, .Speed = 0, .Hp = 1000, .Interval = 1});
    battle.Give(mudman, Mud);
    battle.Attack(mudman, human);
    EXPECT_EQ(battle.Get<AttackData>(human).AttackInterval(), 1);
    battle.Run(40);
    EXPECT_FLOAT_EQ(battle.Get<AttackData>(human).AttackInterval(), 1.5f);
    // Altogether 70 frames have passed, longer than the 1.5 seconds of one effect, so it lasts
    // only because further blows land.
    battle.Run(30);
    EXPECT_FLOAT_EQ(battle.Get<AttackData>(human).AttackInterval(), 1.5f) << "the next blow renews it";
    // A dead mudman renews nothing, so the interval can fall back to 1.
    battle.Hit(mudman, 1000).Run(60);
    EXPECT_FLOAT_EQ(battle.Get<AttackData>(human).AttackInterval(), 1);
}

TEST(ZombieMud, BlindsOnceWhoStandsAroundItsBody) {
    Battle battle;
    const Entity mudman = battle.Zombie({.At = {5.5f, 5.5f}, .Speed = 0});
    // The range gives full width and height around the body, so half of it counts each way: 2
    // across and 1 up. This human is 1.9 and 0.9 off, the next 1.1 too high, the third 2.1 to the
    // side.
    const Entity near = battle.Human({.At = {7.4f, 6.4f}, .Speed = 0});
    const Entity above = battle.Human({.At = {5.5f, 6.6f}, .Speed = 0});
    const Entity beside = battle.Human({.At = {3.4f, 5.5f}, .Speed = 5});
    const Entity comrade = battle.Zombie({.At = {5, 5.5f}, .Speed = 0});
    battle.Give(mudman, Mud);
    battle.Hit(mudman, 100).Run(4);
    EXPECT_EQ(battle.Get<Blinding>(near).MissProbability, 0.8f);
    // Whoever steps onto the body after the burst is spared; it leaves no lasting area.
    battle.World.Set(beside, Translation{{5.5f, 5.5f, 0}}); // too late
    battle.Run(10);
    for (const Entity spared : {above, beside, comrade}) EXPECT_FALSE(battle.World.Has<Blinding>(spared));
    battle.Run(90);
    EXPECT_FALSE(battle.World.Has<Blinding>(near));
}

} // namespace
} // namespace Dusktide
