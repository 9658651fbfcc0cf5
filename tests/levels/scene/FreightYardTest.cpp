/*
 * Runs level 9 by the clock and watches the number of humans: the same at 40 seconds, more at 50,
 * the same at 84 after a wagon was killed, more again at 94.
 */
#include "levels/LevelGame.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {
namespace {

TEST(FreightYard, GuardsStepOutOfEachWagonThatWasNotWreckedInTime) {
    LevelGame game;
    game.Level = *ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(9);
    game.Start();
    const auto wagon = [&](const char* name) { return game.Goals().GoalBindEntity.at(name)->EntityGoals[0].Entity; };
    const auto humans = [&] { return game.Humans().size(); };
    const auto before = humans();
    game.Seconds(40);
    EXPECT_EQ(humans(), before);
    game.Seconds(10);
    const auto withTheFirst = humans();
    EXPECT_GT(withTheFirst, before);

    // Killed once the first guards are out and before any come from this one, so the next 34
    // seconds must bring nobody.
    game.Kill({wagon("wagon2")});
    game.Seconds(34);
    EXPECT_EQ(humans(), withTheFirst);
    game.Seconds(10);
    EXPECT_GT(humans(), withTheFirst) << "the third wagon doesn't wait for the second";
}

} // namespace
} // namespace Dusktide
