/*
 * Lets level 7 run with no move by the player and expects it to be decided, but not before 120
 * seconds of level time.
 */
#include "levels/LevelGame.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {
namespace {

// His own people stand on the stairs.
TEST(TownHall, ItsMayorGetsAwayWhenNobodyStopsHim) {
    constexpr int townHall = 7;
    constexpr float runs = 120, until = 140; // seconds
    LevelGame game;
    game.Level = *ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(townHall);
    game.Player().LevelEventCompleteTrigger(townHall, TriggerTime::OnEnter);
    game.Start();
    const LevelAttempt& attempt = LevelAttempt::Current();
    // Passing 140 seconds ends the wait too, so a mayor who never gets away fails the next check.
    game.Until([&] { return attempt.IsDecided || attempt.LevelAnalyzeData.LevelTime > until; }, 5000);
    EXPECT_TRUE(attempt.IsDecided);
    EXPECT_GT(attempt.LevelAnalyzeData.LevelTime, runs);
}

} // namespace
} // namespace Dusktide
