/*
 * Checks what a battle keeps account of when units die or vanish: the counts of kills and enemies,
 * how long bodies lie, what the dead leave behind and who rises again. The levels get a goal that
 * isn't reached while the test runs, so that no victory cuts the battle short.
 */
#include "battle/ai/ActionSystem.h"
#include "battle/units/UnitFactory.h"
#include "battle/world/LevelAttempt.h"
#include "levels/LevelGame.h"
#include "levels/scene/Props.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {
namespace {

TEST(BattleBooks, EveryDeathIsCountedOnceAndClearedAway) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    game.Player().AnalyzeData.Enable = true;
    // Infection is pushed down so that the killed human doesn't rise and blur the counts.
    game.Player().ModifyStatValue(StatType::ProbabilityOfInfection, -1);
    const Entity zombie = UnitFactory::SpawnUnitEntity(Constant::PlayerZombieTeamId, 10000, {0.5f, -12, 0});
    const std::vector<Entity> humans = game.Humans();
    const int before = static_cast<int>(humans.size());
    game.Kill({humans[0], zombie});
    game.Seconds(2);
    EXPECT_EQ(LevelAttempt::Current().LevelAnalyzeData.KillCount, 1);
    EXPECT_EQ(LevelAttempt::Current().EnemyCount, before - 1);
    EXPECT_EQ(game.Player().AnalyzeData.GetInt("KillEnemy"), 1);
    EXPECT_EQ(game.Player().AnalyzeData.GetInt("ZombieDead"), 1);
    EXPECT_TRUE(Exists(humans[0]));
    // Now about 3.5 seconds after the deaths, between the human's three and the zombie's five; two
    // more seconds pass the five.
    game.Seconds(1.5f);
    EXPECT_FALSE(Exists(humans[0])) << "humans lie for three seconds";
    EXPECT_TRUE(Exists(zombie)) << "and zombies for five";
    game.Seconds(2);
    EXPECT_FALSE(Exists(zombie));
}

TEST(BattleBooks, NobodyIsCountedOnAnEmptyField) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    ASSERT_GT(LevelAttempt::Current().EnemyCount, 0);
    // No Dead mark and no damage, so the count can't come from deaths and has to follow who is
    // really there.
    World::Current().Destroy(World::Current().Entities(With<UnitData>)); // they left without dying
    game.Frames(2);
    EXPECT_EQ(LevelAttempt::Current().EnemyCount, 0);
}

TEST(BattleBooks, SomebodysThingsAreLeftBehindUntilThePlayerHasThem) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    constexpr int whistle = 10;
    const std::vector<Entity> humans = game.Humans();
    const auto thing = [] { return LevelSystem::CurrentScene()->GetInChildren<Props>(); };
    Buffer<DestroyRewardItem> things;
    things.Add({{whistle, false, {}, 1}});
    // Two people carry the same thing. The first death drops it, and the second must not, since
    // the player owns it by then.
    for (const Entity human : {humans[0], humans[1]}) World::Current().Add(human, things);
    game.Kill({humans[0]});
    ASSERT_TRUE(game.Until([&] { return thing() != nullptr; }));
    EXPECT_EQ(game.Player().GetItemCount(whistle), 1) << "the game may be closed before it is picked up";
    EXPECT_EQ(game.Player().Evening.Gifts, (std::vector<Evening::Gift>{{GoalRewardType::Item, whistle}}));
    // The item was already given when it appeared, so claiming it only clears it away and the
    // count stays at 1.
    thing()->Claim();
    ASSERT_TRUE(game.Until([&] { return !thing(); }));
    EXPECT_EQ(game.Player().GetItemCount(whistle), 1);
    game.Kill({humans[1]});
    game.Frames(30);
    EXPECT_FALSE(thing());
}

TEST(BattleBooks, TheInfectedRiseUnlessTheHordeIsComplete) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    game.Player().ModifyStatValue(StatType::ProbabilityOfInfection, 1);
    game.Kill({game.Humans()[0]});
    game.Seconds(4);
    const int risen = LevelAttempt::Current().PlayerEntityCount;
    EXPECT_GT(risen, 0);

    const Entity runOver = game.Humans()[0];
    // Marked by hand instead of by damage, so that he is dead and flying at once. Infection is
    // still raised, yet he must not rise.
    World::Current().Add(runOver, Dead{});
    World::Current().Add(runOver, FlyingBody{{1, 0, 0}});
    game.Seconds(4);
    EXPECT_FALSE(Exists(runOver));
    EXPECT_LE(LevelAttempt::Current().PlayerEntityCount, risen) << "he has left the battlefield"; // others may fall
}

} // namespace
} // namespace Dusktide
