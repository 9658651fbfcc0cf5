/*
 * Checks how the player's upgrade levels raise the hit points and attack of human defenders. The
 * levels sit in a map shared by the whole program, and so does the level attempt, so the fixture
 * resets both around each test. Growth is applied when the levels change or a new attempt begins,
 * not when a unit appears.
 */
#include "battle/Battle.h"
#include "battle/world/LevelAttempt.h"
#include "playerdata/UserData.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct GrowingDefenders : testing::Test {
    std::map<UpgradeType, int>& Upgrades = UserData::Instance().UpgradeTypeTotalLevel;
    GrowingDefenders() { LevelAttempt::End(); }
    ~GrowingDefenders() override {
        Upgrades.clear();
        LevelAttempt::End();
    }
};

TEST_F(GrowingDefenders, EachUpgradeOfThePlayerStrengthensThoseWhoAreThereAtTheStart) {
    Upgrades = {{UpgradeType::Ability, 3}, {UpgradeType::Physique, 2}, {UpgradeType::Building, 1}};
    Dusktide::Battle battle;
    const Entity defender = battle.Human(), zombie = battle.Zombie({.At = {1, 1}});
    const Entity neutral = battle.Human({.At = {9, 9}});
    battle.World.Set(neutral, TeamId{Constant::StaticTeamId});
    battle.Run(3);
    // Six levels in all at 5 percent each: 100 becomes 130, and an attack of 10 becomes 13.
    EXPECT_EQ(battle.Get<HPData>(defender).Hp, Value(130));
    EXPECT_EQ(battle.Get<AttackData>(defender).BasicAtk, 13);
    for (const Entity other : {zombie, neutral}) EXPECT_EQ(battle.Get<HPData>(other).Hp, Value(100));

    const Entity late = battle.Human({.At = {9, 1}});
    battle.Run();
    EXPECT_EQ(battle.Hp(late), 100);
    ++Upgrades[UpgradeType::Skill];
    battle.Run();
    // Only the new level counts for the latecomer, not the six from before.
    EXPECT_EQ(battle.Hp(late), 105);
    EXPECT_EQ(battle.Get<AttackData>(late).BasicAtk, 10) << "half a point is none";

    LevelAttempt::End(); // the next battle begins from nothing
    battle.Run();
    // All seven levels are added again, as 35 percent of the original 100, to the 105 it had.
    EXPECT_EQ(battle.Hp(late), 140);
}

} // namespace
} // namespace Dusktide
