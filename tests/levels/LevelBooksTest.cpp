#include "levels/LevelGame.h"

namespace Dusktide {
namespace {

TEST(BattleBooks, EveryDeathIsCountedOnceAndClearedAway) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    game.Player().AnalyzeData.Enable = true;
    game.Player().ModifyStatValue(StatType::ProbabilityOfInfection, -1);
    const Entity zombie = CenterControlComponent::SpawnUnitEntity(Constant::PlayerZombieTeamId, 10000, {0.5f, -12, 0});
    const std::vector<Entity> humans = game.Humans();
    const int before = static_cast<int>(humans.size());
    game.Kill({humans[0], zombie});
    game.Seconds(2);
    EXPECT_EQ(LevelSystem::LevelAnalyzeData.KillCount, 1);
    EXPECT_EQ(LevelSystem::DeadCount, 1);
    EXPECT_EQ(LevelSystem::EnemyCount, before - 1);
    EXPECT_EQ(game.Player().AnalyzeData.GetInt("KillEnemy"), 1);
    EXPECT_EQ(game.Player().AnalyzeData.GetInt("ZombieDead"), 1);
    EXPECT_TRUE(Exists(humans[0]));
    game.Seconds(1.5f);
    EXPECT_FALSE(Exists(humans[0])) << "humans lie for three seconds";
    EXPECT_TRUE(Exists(zombie)) << "and zombies for five";
    game.Seconds(2);
    EXPECT_FALSE(Exists(zombie));
}

TEST(BattleBooks, TheInfectedRiseUnlessTheHordeIsComplete) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    game.Player().ModifyStatValue(StatType::ProbabilityOfInfection, 1);
    game.Kill({game.Humans()[0]});
    game.Seconds(4);
    EXPECT_GT(LevelSystem::PlayerEntityCount, 0);
}

} // namespace
} // namespace Dusktide
