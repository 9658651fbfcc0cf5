/*
 * Opens a window under an OpeningShield and checks that its pictures stay out of sight until their
 * textures are loaded, that the callback comes then and not before, and that the "Opening" child
 * is still there afterwards.
 */
#include "ui/widgets/OpeningShield.h"

#include "engine/app/Elements.h"
#include "engine/draw/Surface.h"
#include "engine/scene/SceneLoop.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace Dusktide {
namespace {

struct OpeningShieldTest : Surface {};

// A window with a picture on each of three large pages.
TEST_F(OpeningShieldTest, NobodySeesAWindowBeforeItsPictures) {
    Object& window = Object::Root().AddChild("Window");
    window.Add<Image>();
    window.Add<Button>(); // many dialogs are closed by a tap anywhere
    int loads = 0;
    for (int i = 0; i < 3; ++i) {
        auto sprite = std::make_shared<Sprite>();
        sprite->Texture = std::make_shared<Texture>(Int2{2048, 1024}, 1);
        // Counts its calls and reports success, as the count is at least 1 by then. The check for
        // 3 below means that three textures cost no more than three loads.
        sprite->Texture->SetLoader([&loads](int, const Texture::TakeRows&) { return ++loads > 0; });
        window.AddChild("Picture").Add<Image>().Sprite = sprite;
    }
    bool isOpen = false;
    Time::Advance(0.03f);
    OpeningShield::Open(window, [&] { isOpen = true; });
    EXPECT_FALSE(isOpen);
    Object& picture = *window.Find("Picture");
    for (int frame = 0; frame < 2; ++frame) {
        EXPECT_FALSE(Elements::IsVisible(picture)) << "a lesson would point at nothing";
        Time::Advance(0.03f);
        SceneLoop::Begin();
    }
    EXPECT_TRUE(isOpen);
    EXPECT_EQ(loads, 3);
    EXPECT_TRUE(Elements::IsVisible(picture));
    EXPECT_TRUE(window.Find("Opening")) << "nobody can have read it yet";
    // The window hangs on the root, which outlasts the test, and its loaders refer to the local
    // `loads`, so it has to go before the test returns.
    window.Destroy();
    SceneLoop::EndOfFrame();
}

} // namespace
} // namespace Dusktide
