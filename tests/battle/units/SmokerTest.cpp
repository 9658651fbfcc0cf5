/*
 * Checks the cloud that a zombie leaves when it dies: whom it reaches, how often and how hard it
 * strikes, and that a human doesn't leave his prey because of it.
 */
#include "battle/Battle.h"
#include "battle/buffs/Buffs.h"
#include "playerdata/UserData.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Smoker, LeavesACloudThatPoisonsEnemiesEverySecond) {
    // The bonus is there when the logic is given and gone before the zombie dies, so the cloud
    // must use the strength worked out at the start. 8 + 2.9 = 10.9 takes 10 whole points.
    UserData::Instance().StatValueDic[StatType::ZombieLongRangeDamage] = 2.9f;
    Battle battle;
    const Entity smoker = battle.Zombie({.At = {5.5f, 5.5f}, .Speed = 0});
    // He is 0.9 aside and 1.9 up and gets hit, while the next one, just 1.1 aside, is spared: the
    // cloud is taller than it is wide.
    const Entity near = battle.Human({.At = {6.4f, 7.4f}, .Speed = 0});
    const Entity beside = battle.Human({.At = {6.6f, 5.5f}, .Speed = 0});
    const Entity comrade = battle.Zombie({.At = {5.5f, 6}, .Speed = 0});
    battle.Give(smoker, R"({"Class": "SmokerLogicVariable", "Value": {"Atk": 8, "Time": 3.5, "Scale": 2}})");
    UserData::Instance().StatValueDic[StatType::ZombieLongRangeDamage] = 0;
    battle.Run(30);
    EXPECT_EQ(battle.Hp(near), 100);
    battle.Hit(smoker, 100).Run(5);
    EXPECT_EQ(battle.Hp(near), 90);
    battle.Run(200);
    // In 3.5 seconds the poison strikes at 0, 1, 2 and 3, so four times 10 are gone.
    EXPECT_EQ(battle.Hp(near), 60);
    for (const Entity spared : {beside, comrade}) EXPECT_EQ(battle.Hp(spared), 100);
}

TEST(Smoker, NobodyFightsItsCloud) {
    Battle battle;
    const Entity smoker = battle.Zombie({.At = {5.5f, 6.5f}, .Speed = 0});
    const Entity human = battle.Human({.At = {5.5f, 5.5f}, .Speed = 0});
    const Entity prey = battle.Zombie({.At = {5.9f, 5.5f}, .Speed = 0});
    battle.World.Add(prey, LockHp{}); // whoever can't hurt his prey turns on who hurts him
    battle.Give(smoker, R"({"Class": "SmokerLogicVariable", "Value": {"Atk": 8, "Time": 3.5, "Scale": 2}})");
    battle.Attack(human, prey);
    battle.Run(5).Hit(smoker, 100).Run(60);
    // He must have been poisoned, or it would prove nothing that he keeps to his prey.
    EXPECT_LT(battle.Hp(human), 100);
    ASSERT_TRUE(battle.World.Has<AttackAction>(human));
    EXPECT_EQ(battle.Get<AttackAction>(human).Target, prey);
}

} // namespace
} // namespace Dusktide
