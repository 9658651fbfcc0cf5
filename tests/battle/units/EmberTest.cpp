/*
 * Checks the three gifts of a burning zombie: a knife that sets its target on fire, a trail of
 * flames and an explosion at death. Which one it gets is drawn by weight, so each test gives all
 * the weight to one of them and the outcome is certain. Enemies have to suffer, while comrades and
 * those out of reach stay whole.
 */
#include "battle/Battle.h"
#include "battle/buffs/Buffs.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// The weights are pasted in front of a comma, so they must be a list of JSON members without a
// comma at the end.
std::string Ember(const char* weights) {
    return std::string(R"({"Class": "EmberLogicVariable", "Value": {)") + weights + R"(,
        "UseFireKnifeProbability": 1, "FireKnifeAtk": 0.5, "FireKnifeLifeTime": 2,
        "FireRoadAtk": 0.5, "FireRoadLifeTime": 30, "LowSpeedValue": 0.5,
        "FireBombRadius": 2.5, "ForceValue": 0.2, "FireBombAtk": 3}})";
}
const std::string Knife = Ember(R"("FireKnifeWeight": 1, "FireRoadWeight": 0, "FireBombWeight": 0)");
const std::string Road = Ember(R"("FireKnifeWeight": 0, "FireRoadWeight": 1, "FireBombWeight": 0)");
const std::string Bomb = Ember(R"("FireKnifeWeight": 0, "FireRoadWeight": 0, "FireBombWeight": 1)");

TEST(Ember, SetsWhomItHitsOnFire) {
    Battle battle;
    const Entity ember = battle.Zombie({.At = {5.5f, 5.5f}, .Speed = 0, .Hp = 1000});
    const Entity human = battle.Human({.At = {6, 5.5f}, .Speed = 0, .Hp = 1000});
    battle.Give(ember, Knife.c_str());
    battle.Run(30);
    // Standing next to it is harmless; it takes an attack to light him.
    EXPECT_FALSE(battle.World.Has<OnFire>(human));
    battle.Attack(ember, human);
    battle.Run(40);
    // Half of the ember's attack of 10, by FireKnifeAtk.
    EXPECT_EQ(battle.Get<OnFire>(human).Atk, 5);
    EXPECT_LT(battle.Hp(human), 980);
}

TEST(Ember, LeavesATrailThatBurnsAndSlowsEnemies) {
    Battle battle;
    const Entity ember = battle.Zombie({.At = {1.5f, 5.5f}, .Speed = 2});
    // He stands 0.4 above the path and the comrade 0.4 below it, so both touch the same flames and
    // the side alone makes the difference.
    const Entity onTheWay = battle.Human({.At = {4.5f, 5.9f}, .Speed = 0, .Hp = 1000});
    const Entity beside = battle.Human({.At = {4.5f, 7.5f}, .Speed = 0});
    const Entity comrade = battle.Zombie({.At = {4.5f, 5.1f}, .Speed = 0});
    battle.Give(ember, Road.c_str());
    battle.Run(5);
    battle.Walk(ember, {8.5f, 5.5f});
    // The way of 7 units takes 3.5 s at speed 2, and the trail burns for 30 s, so it is still
    // there at the end.
    battle.Run(150);
    EXPECT_TRUE(battle.World.Has<OnFire>(onTheWay));
    EXPECT_TRUE(battle.World.Has<SlowDown>(onTheWay));
    EXPECT_LT(battle.Hp(onTheWay), 1000);
    for (const Entity spared : {ember, beside, comrade}) EXPECT_EQ(battle.Hp(spared), 100);
}

TEST(Ember, BlowsUpOnceWhenItDies) {
    Battle battle;
    const Entity ember = battle.Zombie({.At = {5.5f, 5.5f}, .Speed = 0});
    const Entity near = battle.Human({.At = {6.5f, 5.5f}, .Speed = 0});
    // At 2.6 he is just outside the radius of 2.5.
    const Entity outside = battle.Human({.At = {8.1f, 5.5f}, .Speed = 0});
    const Entity comrade = battle.Zombie({.At = {5, 5.5f}, .Speed = 0});
    battle.Give(ember, Bomb.c_str());
    battle.Run(5);
    battle.Hit(ember, 100).Run(60);
    // One blast of 10 * 3. The 60 frames leave time for a second one, which would show here.
    EXPECT_EQ(battle.Hp(near), 70);
    EXPECT_GT(battle.At(near).X, 6.6f);
    for (const Entity spared : {outside, comrade}) EXPECT_EQ(battle.Hp(spared), 100);
}

} // namespace
} // namespace Dusktide
