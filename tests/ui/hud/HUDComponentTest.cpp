/*
 * Drives a HUDComponent on a canvas with its fade picture and its guide mask. Fades report through
 * callbacks, and one that is replaced must stay silent. The mask is checked through its material:
 * a centre and the radius of the hole, which shrinks to the button and is taken away on reset.
 */
#include "ui/hud/HUDComponent.h"

#include "engine/draw/Camera.h"
#include "engine/ui/TestCanvas.h"
#include "ui/hud/Guide.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct HUDTest : testing::Test {
    TestCanvas Canvas;
    HUDComponent* HUD = nullptr;
    Image* Mask = nullptr;

    HUDTest() {
        Object& camera = Canvas.TestScene::Top.AddChild("Camera");
        camera.Tag = "MainCamera";
        camera.Add<Camera>();
        Object& root = Canvas.Add("HUD", {0, 0, 1080, 1920});
        Object& mask = Canvas.Add("Mask", {0, 0, 1080, 1920});
        mask.Add<Guide>();
        Mask = mask.Get<Image>();
        HUD = &root.Add<HUDComponent>();
        // Mask and screen are filled in before the first frame runs, so no update happens without
        // them.
        HUD->CommonMask = &mask;
        HUD->Screen = Canvas.Add("Screen", {0, 0, 1080, 1920}).Get<Image>();
        RunFrames();
    }
    float Hole() const { return Mask->OwnMaterial().Values["_Silder"].X; }
};

TEST_F(HUDTest, AFadeTakesThePlaceOfARunningOne) {
    std::string heard;
    // A fade of no length takes effect within the call, before any frame.
    HUD->FadeScreen(1, 0, [&] { heard += "flash "; });
    EXPECT_EQ(HUD->Screen->Color.W, 1);
    HUD->FadeScreen(0.5f, 1, [&] { heard += "lost "; });
    RunFrames(8);
    HUD->FadeScreen(0, 0.25f, [&] { heard += "gone "; });
    // Long enough for the replaced fade of one second to have reported too, had it still been
    // running.
    RunFrames(64);
    EXPECT_EQ(heard, "flash gone ");
    EXPECT_FALSE(HUD->Screen->IsEnabled());
}

TEST_F(HUDTest, TheMaskClosesInOnWhatIsToBeTouched) {
    Object& button = Canvas.Add("Button", {100, 200, 300, 400}); // its middle is 250,400
    HUD->SetMaskVacancy(*button.Rectangle, false);
    // Half the button is 150 by 200, so a circle through its corners has a radius of 250.
    EXPECT_NEAR(Hole(), 250, 0.1f);

    HUD->SetMaskVacancy(*button.Rectangle, true);
    const Float4 middle = Mask->OwnMaterial().Values["_Center"];
    EXPECT_NEAR(middle.X, 250, 0.1f);
    EXPECT_NEAR(middle.Y, 400, 0.1f);
    // The hole starts with the distance to the farthest corner, 830 across and 1520 along, about
    // 1732.
    EXPECT_NEAR(Hole(), Length(Float2{1080 - 250, 1920 - 400}), 0.1f); // all of the screen is seen
    float last = Hole();
    for (int i = 0; i < 32; i++) {
        RunFrames();
        EXPECT_LE(Hole(), last);
        last = Hole();
    }
    EXPECT_NEAR(last, 250, 0.1f);

    HUD->CommonMask->AddChild("What to do");
    HUD->ResetMaskMaterial();
    RunFrames();
    EXPECT_EQ(Hole(), 0);
    EXPECT_TRUE(HUD->CommonMask->Children().empty());
    EXPECT_FALSE(HUD->CommonMask->IsActiveInHierarchy());
}

} // namespace
} // namespace Dusktide
