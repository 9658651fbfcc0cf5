#include "ui/widgets/OpeningShield.h"

#include "engine/app/Elements.h"
#include "engine/draw/Surface.h"
#include "engine/scene/SceneLoop.h"
#include "engine/ui/Image.h"

namespace Dusktide {
namespace {

struct OpeningShieldTest : Surface {};

// A window with a picture on each of two large pages.
TEST_F(OpeningShieldTest, NobodySeesAWindowBeforeItsPictures) {
    Object& window = Object::Root().AddChild("Window");
    window.Add<Image>();
    int loads = 0;
    for (int i = 0; i < 2; ++i) {
        auto sprite = std::make_shared<Sprite>();
        sprite->Texture = std::make_shared<Texture>(Int2{2048, 1024}, 1);
        sprite->Texture->SetLoader([&loads](int, const Texture::TakeRows&) { return ++loads > 0; });
        window.AddChild("Picture").Add<Image>().Sprite = sprite;
    }
    bool isOpen = false;
    Time::Advance(0.03f);
    OpeningShield::Open(window, [&] { isOpen = true; });
    EXPECT_FALSE(isOpen);
    EXPECT_EQ(window.Rectangle->Feedback.Tint.W, 0);
    Object& picture = *window.Find("Picture");
    EXPECT_FALSE(Elements::IsVisible(picture)) << "a lesson would point at nothing";
    for (int frame = 0; frame < 2; ++frame) {
        Time::Advance(0.03f);
        SceneLoop::Begin();
    }
    EXPECT_TRUE(isOpen);
    EXPECT_EQ(loads, 2);
    EXPECT_EQ(window.Rectangle->Feedback.Tint.W, 1);
    EXPECT_TRUE(Elements::IsVisible(picture));
    EXPECT_TRUE(window.Find("Opening")) << "nobody can have read it yet";
    window.Destroy();
    SceneLoop::EndOfFrame();
}

} // namespace
} // namespace Dusktide
