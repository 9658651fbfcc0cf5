/*
 * Checks the way from screen to world and back against points worked out by hand, and which camera
 * counts as the main one. The camera hangs below the shared root object, so the fixture destroys
 * it after each test.
 */
#include "engine/draw/Camera.h"

#include "engine/app/Screen.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct CameraTest : testing::Test {
    CameraTest() : Eye(Object::Root().AddChild("Eye")) {
        Eye.Tag = "MainCamera";
        Eye.LocalPosition = {3, 4, -10};
        Eye.Add<Camera>().OrthographicSize = 5;
        Screen::SetPixels({540, 960});
    }
    ~CameraTest() override { Eye.Destroy(); }
    Object& Eye;
};

TEST_F(CameraTest, FindsTheWorldUnderAPointOfTheScreenAndBack) {
    const Camera& camera = *Camera::Main();
    // Points of the screen run to 1080 × 1920 although it has 540 × 960 pixels. OrthographicSize
    // is half the height seen, so y goes from 4 - 5 = -1 to 9, and half the width is 5 * 540 / 960
    // = 2.8125.
    const struct {
        Float2 Screen;
        Float3 World;
    } cases[] = {{{540, 960}, {3, 4, 0}}, {{0, 0}, {3 - 5 * 0.5625f, -1, 0}}, {{1080, 1920}, {3 + 5 * 0.5625f, 9, 0}}};
    for (const auto& c : cases) {
        const Float3 world = camera.ScreenToWorld(c.Screen);
        EXPECT_NEAR(Distance(world, c.World), 0, 1e-4f);
        EXPECT_NEAR(Distance(camera.WorldToScreen(c.World), c.Screen), 0, 1e-2f);
        const Float3 clip = TransformPoint(camera.ViewProjection(), c.World);
        EXPECT_NEAR((clip.X + 1) * 540, c.Screen.X, 1e-2f);
        EXPECT_NEAR((clip.Y + 1) * 960, c.Screen.Y, 1e-2f);
    }
}

TEST_F(CameraTest, TheMainOneIsTheFirstThatIsActive) {
    Object& second = Object::Root().AddChild("Second");
    second.Tag = "MainCamera";
    Camera& other = second.Add<Camera>();
    EXPECT_EQ(Camera::Main(), Eye.Get<Camera>());
    Eye.SetActive(false);
    EXPECT_EQ(Camera::Main(), &other);
    second.Destroy();
    // Eye still exists but is inactive, so no camera is left.
    EXPECT_EQ(Camera::Main(), nullptr);
}

} // namespace
