/*
 * Lets a hint open when a level is entered and follows the clock: it stands while the hint is
 * read, runs after the tap and stands again in the background. The tap must do both, close the
 * hint and reach the field.
 */
#include "story/events/OpenTipDialog.h"

#include "battle/world/LevelAttempt.h"
#include "engine/ui/EventSystem.h"
#include "levels/LevelGame.h"

namespace Dusktide {
namespace {

TEST(OpenTipDialog, TheTapThatTheHintAsksForRaisesAZombie) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Level.OnEnterEvents = {std::make_shared<OpenTipDialog>()};
    game.Start();
    game.Frames(90);
    EXPECT_EQ(TimeSystem::GameTimeScale(), 0) << "the battle waits for the player to read";
    const auto zombies = [] { return World::Current().Count(With<UnitData, ZombieData>); };
    // Counted just before the tap, so that the one new zombie is the work of that tap.
    const int before = zombies();
    EventSystem::Press(0, {540, 900});
    EventSystem::Release(0, {540, 900});
    game.Frames(10);
    EXPECT_EQ(zombies(), before + 1);
    EXPECT_TRUE(LevelAttempt::Current().IsLevelStart);

    game.Seconds(1);
    Application::SetInBackground(true);
    // Read after the window has gone to the background, hence the exact comparison.
    const float time = LevelAttempt::Current().LevelAnalyzeData.LevelTime;
    game.Frames(60);
    EXPECT_EQ(LevelAttempt::Current().LevelAnalyzeData.LevelTime, time)
        << "nobody plays while the window is in the background";
    Application::SetInBackground(false);
    game.Frames(60);
    EXPECT_GT(LevelAttempt::Current().LevelAnalyzeData.LevelTime, time);
}

} // namespace
} // namespace Dusktide
