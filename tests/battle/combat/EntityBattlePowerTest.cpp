/*
 * Checks the figures that rate how strong the player and the enemy are. The player's comes from
 * the shared UserData, the enemy's from the units in a World, and the formula for a single unit is
 * also called directly.
 */
#include "battle/combat/EntityBattlePowerSystem.h"

#include "battle/combat/AttackData.h"
#include "battle/combat/Dead.h"
#include "battle/units/UnitData.h"
#include "playerdata/TestPlayer.h"
#include "tables/Constant.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(BattlePower, OfThePlayerGrowsWithSkillsAndTheChosenTeam) {
    UserData& player = NewPlayer();
    // Six empty slots, no upgrades and no skills leave just the base of 50.
    player.GetSelectTeam().UnitIds.assign(6, -1);
    player.UpgradeTypeTotalLevel.clear();
    player.CharacterSkills.clear();
    EXPECT_EQ(EntityBattlePowerSystem::GetPlayerBattlePower(), 50);

    player.UpgradeTypeTotalLevel = {{UpgradeType::Ability, 2}, {UpgradeType::Physique, 1}, {UpgradeType::Building, 9}};
    player.CharacterSkills[3] = {3, 2};
    EXPECT_EQ(EntityBattlePowerSystem::GetPlayerBattlePower(), 50 + 450 + 1000);

    // The slots before this one stay at -1, so an empty slot must not end the count. The unit has
    // to lift the total above the 1500 reached so far.
    player.GetSelectTeam().UnitIds[4] = Constant::DefaultZombieUnitId;
    EXPECT_GT(EntityBattlePowerSystem::GetPlayerBattlePower(), 1500);
    NewPlayer(); // defenders grow with the player, in the tests that follow too
}

TEST(BattlePower, OfTheEnemyCountsLivingHumans) {
    World world;
    const auto add = [&](int team) {
        AttackData attack;
        attack.BasicAtk = 10;
        attack.BasicAttackInterval = 2;
        return world.Create(UnitData{}, TeamId{team}, HPData{Value(100)}, attack);
    };
    EXPECT_EQ(EntityBattlePowerSystem::GetEnemyBattlePower(world), 0);
    add(Constant::HumanTeamId);
    add(Constant::Human2TeamId);
    add(Constant::PlayerZombieTeamId);
    // Two of the four units count, one from each human team; the zombie and the dead human do not.
    // Each is worth 10: with 100 HP and the same attack, the next test gets 40 at an interval of
    // 0.5, four times as quick as the 2 here.
    world.Add(add(Constant::HumanTeamId), Dead{});
    EXPECT_EQ(EntityBattlePowerSystem::GetEnemyBattlePower(world), 2 * 10);
}

TEST(BattlePower, OfThoseWhoNeverStrikeIsNone) {
    AttackData attack;
    attack.BasicAtk = 10;
    attack.BasicAttackInterval = 0.5f;
    EXPECT_DOUBLE_EQ(EntityBattlePowerSystem::GetBattleCalcPower(attack, {Value(100)}), 40);
    // An interval of 0 means no strikes, so the power is 0 and not the result of a division by
    // zero.
    attack.BasicAttackInterval = 0;
    EXPECT_DOUBLE_EQ(EntityBattlePowerSystem::GetBattleCalcPower(attack, {Value(100)}), 0);
}

} // namespace
} // namespace Dusktide
