#include "levels/LevelGame.h"

#include "engine/ui/EventSystem.h"
#include "levels/touch/SpawnQuad.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// The player has won, but what is left stands beyond the edge of the screen.
TEST(Lookout, GlidesOnceToWhatNobodyDefends) {
    LevelGame game;
    game.AddGoal("last", {{"upper", "", GoalType::KillTarget, {}}});
    game.Player().ModifyStatValue(StatType::ProbabilityOfInfection, -1); // the risen would destroy it themselves
    game.Start();
    game.Frames(60);
    Object& camera = *SpawnQuad::Instance().CameraTarget;
    const auto look = [&](float y) { camera.SetWorldPosition({0, y, 0}); };
    const auto at = [&] { return camera.WorldPosition().Y; };
    look(-12);
    game.Seconds(6);
    EXPECT_EQ(at(), -12) << "defenders are left";

    game.Kill(game.Humans());
    EventSystem::Press(0, {500, 900});
    game.Seconds(6);
    EXPECT_EQ(at(), -12) << "he is busy";
    EventSystem::Release(0, {500, 900});
    game.Seconds(6);
    EXPECT_GT(at(), 0);

    look(-12);
    game.Seconds(6);
    EXPECT_EQ(at(), -12) << "he wants to see something else";
}

} // namespace
} // namespace Dusktide
