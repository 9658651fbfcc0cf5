/*
 * Checks that a shake moves the camera's view sideways and then leaves it exactly as it was,
 * whether it runs out or is cancelled. The fixture puts a camera and a shaker on one object and
 * takes the resting view matrix before anything moves. A test starts a shake with Begin, runs
 * frames, often through Reach, which returns the widest offset seen, and compares the view with
 * the resting one.
 */
#include "framework/utility/CameraShake.h"

#include "engine/scene/Frames.h"

#include <gtest/gtest.h>

namespace KorvaneUtility::Runtime {
namespace {

using namespace Engine;

// A swing takes 16 frames, and ends with the one after them.
struct CameraShaking : testing::Test {
    static constexpr int Speed = 13, Swing = 16;
    TestScene Scene;
    Camera& View = Scene.Top.Add<Camera>();
    CameraShake& Shake = Scene.Top.Add<CameraShake>();
    // Members are initialised in order, so this must stay below View, and it holds the view before
    // any shake.
    Float4x4 Still = View.ViewMatrix();
    int Ended = 0;

    void Begin(int swings, float decay = 0.2f) {
        Shake.DoShake({.numberOfShakes = swings, .shakeAmount = {1, 0, 0}, .speed = Speed, .decay = decay},
                      [this] { ++Ended; });
    }
    float Reach(int frames) { // how far the view goes meanwhile
        float reach = 0;
        while (frames-- > 0) {
            RunFrames();
            reach = std::max(reach, std::abs(View.ViewMatrix().C3.X - Still.C3.X));
        }
        return reach;
    }
};

TEST_F(CameraShaking, EachSwingIsWeakerAndTheLastLeavesTheViewAsItWas) {
    Begin(2);
    EXPECT_NEAR(Reach(Swing - 1), 1, 0.02f);
    RunFrames();
    // The second swing loses the decay of 0.2, so it reaches 1 - 0.2 = 0.8.
    EXPECT_NEAR(Reach(Swing - 1), 0.8f, 0.02f);
    EXPECT_TRUE(Shake.IsShaking());
    RunFrames(3);
    EXPECT_FALSE(Shake.IsShaking());
    EXPECT_EQ(Ended, 1);
    EXPECT_EQ(View.ViewMatrix(), Still);
}

TEST_F(CameraShaking, SeveralAreSeenAsTheirAverageUntilTheLastEnds) {
    int completed = 0;
    Shake.allCameraShakesCompleted.Add(nullptr, [&] { ++completed; });
    Begin(1);
    Shake.DoShake({.numberOfShakes = 3, .speed = Speed}); // moves nothing
    // One shake reaches 1 and the other 0, so the view shows (1 + 0) / 2.
    EXPECT_NEAR(Reach(Swing - 1), 0.5f, 0.02f);
    RunFrames(3);
    EXPECT_EQ(Ended, 1);
    EXPECT_EQ(completed, 0);
    RunFrames(3 * Swing);
    EXPECT_EQ(completed, 1);
}

TEST_F(CameraShaking, CanBeEndedAtOnceSlowlyOrWithItsComponent) {
    Begin(100, 0);
    RunFrames(4);
    Shake.DoCancelShake();
    EXPECT_EQ(View.ViewMatrix(), Still);

    Begin(100, 0);
    RunFrames(4);
    const float before = std::abs(View.ViewMatrix().C3.X);
    Shake.DoCancelShake(0.5f);
    EXPECT_NEAR(std::abs(View.ViewMatrix().C3.X), before, 0.001f);
    RunFrames(8);
    // The offset shrinks evenly from where the cancel caught it: eight frames leave half, nine
    // more leave none.
    EXPECT_NEAR(std::abs(View.ViewMatrix().C3.X), before / 2, 0.001f);
    EXPECT_TRUE(Shake.IsCancelling());
    RunFrames(9);
    EXPECT_FALSE(Shake.IsShaking() || Shake.IsCancelling());
    EXPECT_EQ(View.ViewMatrix(), Still);

    Begin(100, 0);
    RunFrames(4);
    Shake.SetEnabled(false);
    EXPECT_FALSE(Shake.IsShaking());
    EXPECT_EQ(View.ViewMatrix(), Still);
    EXPECT_EQ(Ended, 0) << "who cancels knows it";
}

TEST_F(CameraShaking, OneThatBeginsWhileAnotherFadesGoesOnToItsEnd) {
    Begin(100, 0);
    RunFrames(4);
    Shake.DoCancelShake(0.2f);
    RunFrames(2);
    Begin(2, 0);
    // The 0.2 second fade is over within these frames, and its end must not take the newer shake
    // with it.
    RunFrames(10);
    EXPECT_FALSE(Shake.IsCancelling());
    EXPECT_TRUE(Shake.IsShaking());
    EXPECT_GT(Reach(Swing), 0.9f);
    RunFrames(2 * Swing);
    EXPECT_EQ(Ended, 1);
    EXPECT_FALSE(Shake.IsShaking());
    EXPECT_EQ(View.ViewMatrix(), Still);
}

TEST_F(CameraShaking, WithoutSpeedItWouldNeverEndSoItDoesntBegin) {
    Shake.DoShake({.shakeAmount = {1, 1, 0}, .speed = 0});
    EXPECT_FALSE(Shake.IsShaking());
}

} // namespace
} // namespace KorvaneUtility::Runtime
