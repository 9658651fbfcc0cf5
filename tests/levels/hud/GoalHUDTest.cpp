/*
 * Runs whole battles to check how the HUD tells the player about goals, time and speed. LevelGame
 * builds a level from goals added before Start(), and its frames then drive the goal list, the
 * countdown and the double speed. The tests act through buttons, goal data and the attempt's
 * values, and read the result from the widgets of Game::MainHUD or from TimeSystem. Changes to the
 * HUD need a few frames to show, so most checks come after some.
 */
#include "levels/LevelGame.h"
#include "levels/hud/GoalHUDItem.h"
#include "levels/hud/GoalIndicator.h"
#include "levels/hud/Main.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(GoalIndicator, StaysClearOfTheBarsAtTheEdges) {
    constexpr Float2 canvas{1080, 1920};
    // The point is kept 100 from the left and right, above 550 and 230 below the canvas height:
    // 5000 becomes 1080 - 100 = 980 and 1920 - 230 = 1690.
    const struct {
        Float2 Point, Place;
    } cases[] = {
        {{-400, 900}, {100, 900}}, {{5000, 5000}, {980, 1690}}, {{500, -80}, {500, 550}}, {{500, 900}, {500, 900}}};
    for (const auto& [point, place] : cases) EXPECT_EQ(GoalIndicator::PlaceOnScreen(point, canvas), place);
    // Here the upper limit, 720 - 230 = 490, lies below the lower one of 550. The lower one has to
    // win, and std::clamp must not be given limits that cross.
    EXPECT_EQ(GoalIndicator::PlaceOnScreen({500, 300}, {1080, 720}).Y, 550) << "on a screen too low for both bars";
}

TEST(Main, ShowsOneGoalUntilThePlayerAsksForMore) {
    LevelGame game;
    game.AddGoal("first", {{"first", "Break the door", GoalType::Comment, {}}});
    game.AddGoal("second", {{"second", "Break the window", GoalType::Comment, {}}});
    game.Start();
    game.Frames(60);
    Main& screen = *Game::MainHUD;
    // Lets the list settle before it is measured, since More does not change the height at once.
    const auto height = [&] {
        game.Frames(10);
        return screen.GoalScrollView->Size().Y;
    };
    const float folded = height();
    // Both rows exist even while the list is folded; the view is merely too low to show the
    // second.
    EXPECT_EQ(screen.GoalList->Children().size(), 2u);
    EXPECT_LT(folded, 100);
    screen.More->Invoke();
    EXPECT_GT(height(), folded * 1.5f);
    screen.More->Invoke();
    EXPECT_EQ(height(), folded);
}

// What begins in the middle of the battle and can lose it is the news.
TEST(Main, ShowsADangerThatBeginsLaterFirst) {
    LevelGame game;
    game.AddGoal("first", {{"first", "Break the door", GoalType::Comment, {}}});
    game.Start();
    game.Frames(90);
    Goal danger;
    danger.Id = danger.Name = "danger";
    danger.SubGoals = {{"danger", "Stop the bell", GoalType::Comment, {}}};
    // A result that loses the level is what makes this goal a danger, and so puts it above the
    // older one.
    danger.FailedResult.push_back({GoalResultType::LevelFail, {}});
    auto bound = std::make_shared<GoalBindData>();
    // Points into the local danger, which therefore has to outlive the frames below.
    bound->SubGoal = &danger.SubGoals[0];
    game.Goals().GoalBindEntity["danger"] = bound;
    game.Goals().AddGoal(danger);
    game.Frames(40);
    EXPECT_EQ((*Game::MainHUD->GoalList->Children().begin())->Find<Text>("Texts/Label")->Content, "Stop the bell");
}

TEST(Main, ShowsAGoalFirstWhenItIsReachedOrBeginsAnew) {
    LevelGame game;
    game.AddGoal("other", {{"other", "Break the door", GoalType::Comment, {}}});
    // With no result, reaching the goal does not end the battle, so the list can be watched
    // afterwards.
    game.AddGoal("reach", {{"reach", "Reach the rings", GoalType::Complete, {}}}).SuccessfulResult.clear();
    game.Start();
    const auto first = [] {
        return (*Game::MainHUD->GoalList->Children().begin())->Find<Text>("Texts/Label")->Content;
    };
    EXPECT_TRUE(game.Until([&] { return first() == "Reach the rings"; })) << "while its line is drawn";
    game.Frames(150);
    EXPECT_EQ(first(), "Break the door");
    game.Goals().AddGoal(*game.Goals().FindGoal("reach"));
    // No frame has passed since AddGoal, so the row has to move to the top at once.
    EXPECT_EQ(first(), "Reach the rings");
    game.Frames(10);
    const Object& row = *game.Goals().GoalBindEntity["reach"]->GoalHUD;
    EXPECT_TRUE(row.Get<GoalHUDItem>()->CompleteLine->Owner().IsActive()) << "reached again, and struck out again";
}

TEST(Main, EndsDoubleSpeedWhenItIsUsedUp) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    // So little that it outlasts the first 20 frames but not 40. The 20 paused frames in between
    // must not count, or the speed would be back at 1 too early.
    game.Player().DoubleSpeedRemaining = 1;
    game.Start();
    ASSERT_TRUE(game.Until([] { return LevelAttempt::Current().IsLevelStart; }));
    Game::MainHUD->SwitchGameSpeedBtn->Invoke();
    game.Frames(20);
    TimeSystem::Pause();
    game.Frames(20);
    EXPECT_EQ(TimeSystem::GameSpeed, 2) << "a pause costs nothing";
    TimeSystem::Resume();
    game.Frames(20);
    EXPECT_EQ(TimeSystem::GameSpeed, 1);

    game.Player().DoubleSpeedRemaining = 60;
    BattleFlow::BattleSuccess();
    game.Frames(60);
    Game::MainHUD->SwitchGameSpeedBtn->Invoke(); // while the result is still to come
    game.Leave();
    // GameSpeed is static and outlives the battle, so leaving has to reset it even if it was
    // doubled after the victory.
    EXPECT_EQ(TimeSystem::GameSpeed, 1) << "the idea machine would stop after half its time";
}

TEST(Countdown, TellsThatTheNightIsEnding) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Level.GoldStage.emplace().Time = 60;
    game.Level.SliverStage.emplace().Time = 90;
    game.Level.CopperStage.emplace().Time = 200;
    game.Start();
    game.Frames(60);
    // The last stage, 200, is what counts. With 35 left at 165 nothing is shown, with 25 left at
    // 175 the countdown is there, while 55 is just before the end of gold and shows nothing.
    const struct {
        float Time;
        bool IsShown;
    } cases[] = {{55, false}, {85, false}, {165, false}, {175, true}}; // a medal that is lost loses no battle
    for (const auto& [time, isShown] : cases) {
        // Set directly instead of playing for minutes; the next frames have to pick it up.
        LevelAttempt::Current().LevelAnalyzeData.LevelTime = time;
        game.Frames(3);
        EXPECT_EQ(Game::MainHUD->Countdown->Owner().IsActive(), isShown) << time;
    }
}

TEST(Countdown, EndsWithItsGoal) {
    LevelGame game;
    Goal& wagon =
        game.AddGoal("wagon", {{"wagon", "Wreck the wagon", GoalType::GoalValue, KeyCondition{.Key = "wrecked"}},
                               {"opens", "It opens", GoalType::Time, 9}});
    // The goal succeeds by its first part alone, while the second, a time of 9, keeps the
    // countdown on the screen until then.
    wagon.SuccessCondition = {"wagon"};
    wagon.SuccessfulResult.clear();
    game.Start();
    const auto isShown = [] { return Game::MainHUD->Countdown->Owner().IsActive(); };
    EXPECT_TRUE(game.Until(isShown));
    LevelAttempt::Current().CustomGoalValues["wrecked"] = 1;
    game.Frames(3);
    EXPECT_FALSE(isShown()) << "nothing threatens any more";
}

} // namespace
} // namespace Dusktide
