/*
 * Checks in a running battle that the cost label follows the selected zombie's slot when the
 * window changes its shape.
 */
#include "levels/LevelGame.h"

#include "engine/app/Elements.h"
#include "engine/app/Screen.h"
#include "levels/hud/Main.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Main, AZombiesCostStaysOverItsSlotWhenTheWindowIsMadeWide) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    game.Frames(10);
    const Int2 before = Screen::Pixels();
    Screen::SetPixels({1920, 1080});
    game.Frames(3);
    ASSERT_TRUE(Main::SelectUnitSlot);
    const auto middle = [](Object& object) { return Elements::PlaceOf(object).Center().X; };
    // Compares the centres on the screen, as the label and the slot need not share a parent, and
    // allows one pixel for rounding.
    EXPECT_NEAR(middle(*Game::MainHUD->Cost->Owner().Parent()), middle(Main::SelectUnitSlot->Owner()), 1);
    // The size belongs to the whole process, so later tests would inherit it.
    Screen::SetPixels(before);
}

} // namespace
} // namespace Dusktide
