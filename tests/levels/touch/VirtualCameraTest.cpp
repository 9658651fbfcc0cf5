/*
 * Aims a camera rig far outside its confines and checks that the edge of the map then lies on the
 * edge of the window between two bars. Afterwards it makes the screen taller and expects the same
 * width of view. Target, confines and window are all set before the first Snap.
 */
#include "levels/touch/VirtualCamera.h"

#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/ui/TestCanvas.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(VirtualCamera, ShowsTheEdgesOfTheMapBetweenTheBars) {
    TestCanvas canvas;
    Object& eye = static_cast<TestScene&>(canvas).Top.AddChild("Camera");
    eye.Tag = "MainCamera";
    const auto& camera = eye.Add<Camera>();
    Object& target = static_cast<TestScene&>(canvas).Top.AddChild("Target");
    auto& rig = static_cast<TestScene&>(canvas).Top.AddChild("Rig").Add<VirtualCamera>();
    rig.Follow = &target;
    rig.Confiner = {-20, -30, 40, 60};
    Object& window = canvas.Add("Window", {0, 0, 1, 1});
    window.Rectangle->Stretch();
    // The bars take 300 below and 400 above from a height of 1920. That leaves 300 to 1520 with
    // its middle at 910, the heights expected in the cases.
    window.Rectangle->SetOffsets({0, 300}, {0, -400});
    rig.Window = window.Rectangle;

    const struct {
        Float3 Aim;
        Float2 Edge, OnScreen;
    } cases[] = {
        {{0, 99, 0}, {0, 30}, {540, 1520}}, {{0, -99, 0}, {0, -30}, {540, 300}}, {{99, 0, 0}, {20, 0}, {1080, 910}}};
    for (const auto& [aim, edge, onScreen] : cases) {
        target.SetWorldPosition(aim);
        rig.Snap();
        RunFrames(2);
        const Float2 shown = camera.WorldToScreen({edge.X, edge.Y, 0});
        EXPECT_NEAR(shown.X, onScreen.X, 0.1f);
        EXPECT_NEAR(shown.Y, onScreen.Y, 0.1f);
    }

    // The screen size is shared with other tests, so it is kept here and put back at the end.
    const Int2 pixels = Screen::Pixels();
    const float width = camera.HalfView().X;
    Screen::SetPixels({540, 1200});
    rig.Snap();
    RunFrames(1);
    EXPECT_NEAR(camera.HalfView().X, width, 0.01f) << "a taller screen shows no less from side to side";
    Screen::SetPixels(pixels);
}

} // namespace
} // namespace Dusktide
