/*
 * Plays level 6 by the clock and counts the humans on the field: more must come twice, then none
 * once the entity bound to the bell's goal is killed. Victory is counted through a callback given
 * to Start.
 */
#include "battle/world/LevelAttempt.h"
#include "levels/LevelGame.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {
namespace {

TEST(FireStation, TheBellCallsOneCrewAfterAnotherUntilItIsSilenced) {
    LevelGame game;
    game.Level = *ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(6);
    int won = 0;
    game.Start({{}, {}, [&] { ++won; }, {}});
    const size_t first = game.Humans().size();
    game.Seconds(21);
    const size_t second = game.Humans().size();
    EXPECT_GT(second, first);
    game.Seconds(18);
    const size_t third = game.Humans().size();
    EXPECT_GT(third, second);

    game.Kill({game.Goals().GoalBindEntity["firebell"]->EntityGoals.front().Entity});
    // This is longer than both earlier waits together, 21 + 18 = 39, so a crew still on its way
    // would show.
    game.Seconds(40);
    EXPECT_EQ(game.Humans().size(), third);
    EXPECT_EQ(won, 0) << "those who came are still there";
    game.Kill(game.Humans());
    game.Seconds(2);
    EXPECT_EQ(won, 1);
}

} // namespace
} // namespace Dusktide
