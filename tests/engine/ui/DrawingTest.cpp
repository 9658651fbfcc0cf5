/*
 * Draws canvases into a small hidden render target and looks at single pixels of the result. The
 * fixture starts the device, and each Draw clears the target to black, paints the canvases and
 * reads the picture back, which later lookups then use. Tests therefore change something, draw
 * again and compare colours at points given in canvas units. They cover partly filled images,
 * drawing order, masks, and text on the screen and in the world.
 */
#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/Text.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// Packed with alpha in the highest byte and red in the lowest.
constexpr uint32_t Red = 0xFF0000FF, Green = 0xFF00FF00, Black = 0xFF000000;

struct Drawing : testing::Test, TestCanvas {
    void SetUp() override {
        // A failed ASSERT in SetUp keeps the test body from running, so nothing draws without a
        // device or a target.
        ASSERT_TRUE(Device::StartHidden());
        Target = std::make_unique<RenderTarget>(Pixels);
    }
    // Reads the picture of the last Draw, so a change shows up here only after drawing again. The
    // point {300, 100} falls on pixel 75, 25.
    uint32_t At(Float2 point) {
        const Float2 pixel = point * Screen::PixelsPerUnit();
        return Shown.At(static_cast<int>(pixel.X), static_cast<int>(pixel.Y));
    }
    void Draw() {
        Screen::SetPixels(Pixels);
        Target->Bind();
        // Opaque black, so a pixel that reads as Black had nothing visible drawn on it.
        Device::Clear(Pixels, {0, 0, 0, 1});
        Canvas::DrawAll(Paint);
        Shown = Target->Read();
    }
    Image& AddImage(std::string name, Rect place, Color color) {
        Image& image = *Add(std::move(name), place).Get<Image>();
        image.Color = color;
        return image;
    }

    static constexpr Int2 Pixels{270, 480}; // a quarter of the canvas
    // Made in SetUp, once the device has started.
    std::unique_ptr<RenderTarget> Target;
    Painter Paint;
    Picture Shown;
};

TEST_F(Drawing, FilledImagesShowTheirPart) {
    using enum FillMethod;
    using enum FillOrigin;
    struct Case {
        FillMethod Method;
        FillOrigin Origin;
        bool Clockwise;
        float Amount;
        std::vector<Float2> Lit, Dark; // in a square of 100
    };
    // Y grows upwards. A clockwise quarter from the top covers the upper right, so {55, 95} and
    // {95, 55} are lit. Half of Radial90 at the lower left sweeps from the left edge to the
    // diagonal, which lights {10, 90} and leaves {90, 10} dark.
    const Case cases[] = {
        {Horizontal, Left, true, 0.5f, {{10, 50}, {45, 50}}, {{55, 50}}},
        {Horizontal, Right, true, 0.25f, {{80, 50}}, {{70, 50}}},
        {Vertical, Top, true, 0.25f, {{50, 80}}, {{50, 70}}},
        {Radial360, Top, true, 0.25f, {{55, 95}, {95, 55}}, {{45, 95}, {95, 45}, {10, 10}}},
        {Radial360, Top, false, 0.25f, {{45, 95}, {5, 55}}, {{55, 95}, {5, 45}}},
        {Radial180, Bottom, true, 0.5f, {{10, 10}, {40, 90}}, {{60, 90}, {90, 10}}},
        {Radial90, BottomLeft, true, 0.5f, {{10, 90}}, {{90, 10}}},
        {Radial360, Left, true, 1, {{5, 5}, {5, 95}, {95, 5}, {95, 95}}, {}},
        {Radial360, Left, true, 0, {}, {{5, 5}, {50, 50}}},
    };
    Image& image = AddImage("Gauge", {200, 200, 400, 400}, {1, 0, 0, 1});
    image.Type = ImageType::Filled;
    for (const Case& one : cases) {
        image.Fill = one.Method;
        image.Origin = one.Origin;
        image.Clockwise = one.Clockwise;
        image.FillAmount = one.Amount;
        Draw();
        // The distance from the start of the array is the number of the case. This works because
        // the loop takes the cases by reference; a copy would have an address of its own.
        const int number = static_cast<int>(&one - cases);
        for (const Float2 point : one.Lit) EXPECT_EQ(At(point * 4 + Float2{200, 200}), Red) << number << ' ' << point.X;
        for (const Float2 point : one.Dark)
            EXPECT_EQ(At(point * 4 + Float2{200, 200}), Black) << number << ' ' << point.X;
    }
}

TEST_F(Drawing, ShowsEveryChangeAtOnceInTheRightOrder) {
    AddImage("Low", {0, 0, 400, 400}, {1, 0, 0, 1});
    Image& high = AddImage("High", {200, 0, 400, 400}, {0, 1, 0, 1});
    Draw();
    EXPECT_EQ(At({300, 100}), Green);
    // The two overlap between X 200 and 400, where the later sibling covers the earlier one; as
    // the first sibling it goes below.
    high.Owner().SetSiblingIndex(0);
    Draw();
    EXPECT_EQ(At({300, 100}), Red);
    // A canvas of its own on a higher layer goes on top, whatever the order among siblings.
    high.Owner().Add<Canvas>().Layer = 1;
    Draw();
    EXPECT_EQ(At({300, 100}), Green);
    high.Owner().Add<CanvasGroup>().Alpha = 0;
    Draw();
    EXPECT_EQ(At({300, 100}), Red);
    high.Get<CanvasGroup>()->Alpha = 1;
    high.Owner().Rectangle->AnchoredPosition.X = 500;
    Draw();
    EXPECT_EQ(At({300, 100}), Red);
    EXPECT_EQ(At({850, 100}), Green);
}

TEST_F(Drawing, MasksHideWhatIsOutsideUnlessItBelongsThere) {
    // The window is fully transparent and still has to serve as the shape of the mask.
    Image& window = AddImage("Window", {100, 100, 200, 200}, {0, 0, 0, 0});
    window.Owner().Add<Mask>();
    // Placed relative to the window, it spans X 200 to 500, while the window ends at 300. So 250
    // lies inside both and 350 just in the child.
    Image& child = *TestCanvas::Add(window.Owner(), "Child", {100, 0, 300, 200}).Get<Image>();
    child.Color = {1, 0, 0, 1};
    Draw();
    EXPECT_EQ(At({250, 200}), Red);
    EXPECT_EQ(At({350, 200}), Black);
    child.OwnMaterial().Mask = Material::Stencil::Outside;
    Draw();
    EXPECT_EQ(At({250, 200}), Black);
    EXPECT_EQ(At({350, 200}), Red);
    // The child now ignores the mask altogether, so its whole area shows.
    child.Maskable = false;
    Draw();
    EXPECT_EQ(At({250, 200}), Red);
    EXPECT_EQ(At({350, 200}), Red);
}

TEST_F(Drawing, TextsAreWrittenOnTheScreenAndInTheWorld) {
    // Steps of 4 units are one pixel each, so this counts every pixel in the area that isn't
    // black.
    const auto lit = [&](Rect area) {
        int count = 0;
        for (float y = area.Y; y < area.Max().Y; y += 4)
            for (float x = area.X; x < area.Max().X; x += 4) count += At({x, y}) != Black;
        return count;
    };
    Object& label = Top.AddChild("Label");
    auto& text = label.Add<Text>();
    text.Content = "AB";
    text.Size = 200;
    Draw();
    const int both = lit({340, 800, 400, 320});
    text.VisibleLetters = 1;
    Draw();
    const int one = lit({340, 800, 400, 320});
    EXPECT_GT(one, 0);
    EXPECT_LT(one, both);
    // Takes the first text away, so that the counts below come from the sign alone.
    label.SetActive(false);

    Object& eye = TestScene::Top.AddChild("Eye");
    eye.Tag = "MainCamera";
    // A size of 9.6 reaches 9.6 units up and down, so 1920 canvas units show 19.2 of the world,
    // 100 for each. With the sign's scale of 0.01 its text comes out as large as the one on the
    // screen.
    eye.Add<Camera>().OrthographicSize = 9.6f;
    Object& sign = TestScene::Top.AddChild("Sign");
    // Three world units to the right are 300 canvas units, which is why the area moves from X 340
    // to 640.
    sign.LocalPosition = {3, 0, 0};
    sign.LocalScale = {0.01f, 0.01f, 1};
    sign.Add<Canvas>().InWorld = true;
    auto& written = sign.Add<Text>();
    written.Content = "AB";
    written.Size = 200;
    Draw();
    EXPECT_EQ(lit({340, 800, 300, 320}), 0);
    // Leaves a tenth of tolerance, since the same letters may cover slightly different pixels when
    // drawn through the camera.
    EXPECT_NEAR(lit({640, 800, 400, 320}), both, both / 10);
}

} // namespace
