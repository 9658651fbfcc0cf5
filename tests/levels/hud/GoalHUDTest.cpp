#include "levels/LevelGame.h"
#include "levels/hud/GoalIndicator.h"
#include "levels/hud/Main.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(GoalIndicator, StaysClearOfTheBarsAtTheEdges) {
    constexpr Float2 canvas{1080, 1920};
    const struct {
        Float2 Point, Place;
    } cases[] = {
        {{-400, 900}, {100, 900}}, {{5000, 5000}, {980, 1690}}, {{500, -80}, {500, 550}}, {{500, 900}, {500, 900}}};
    for (const auto& [point, place] : cases) EXPECT_EQ(GoalIndicator::PlaceOnScreen(point, canvas), place);
    EXPECT_EQ(GoalIndicator::PlaceOnScreen({500, 300}, {1080, 720}).Y, 550) << "on a screen too low for both bars";
}

TEST(Main, ShowsOneGoalUntilThePlayerAsksForMore) {
    LevelGame game;
    game.AddGoal("first", {{"first", "Break the door", GoalType::Comment, {}}});
    game.AddGoal("second", {{"second", "Break the window", GoalType::Comment, {}}});
    game.Start();
    game.Frames(60);
    Main& screen = *Game::MainHUD;
    const auto height = [&] {
        game.Frames(10);
        return screen.GoalScrollView->Size().Y;
    };
    const float folded = height();
    EXPECT_EQ(screen.GoalList->Children().size(), 2u);
    EXPECT_LT(folded, 100);
    screen.More->Invoke();
    EXPECT_GT(height(), folded * 1.5f);
    screen.More->Invoke();
    EXPECT_EQ(height(), folded);
}

} // namespace
} // namespace Dusktide
