/*
 * Checks how touches find their way through layers and actions. In GuidedScreen, UITouchPass takes
 * a touch on the marked place and hands it to what lies under the mask, for taps as for whole
 * drags. ClickListener and UIGetTouch are given actions that set up further actions while they
 * run. OnlyWayOut turns a tap beside a card's single button into a press of it.
 */
#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/TestCanvas.h"
#include "ui/widgets/ClickListener.h"
#include "ui/widgets/OnlyWayOut.h"
#include "ui/widgets/UIGetTouch.h"
#include "ui/widgets/UITouchPass.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// A guide's dark mask lies over everything, and on it the marked place that lets touches through.
struct GuidedScreen : TestCanvas {
    // Members are made in this order, and the later ones lie over the earlier: the order decides
    // what a touch meets first.
    Object& Target = Add("Target", {100, 100, 400, 400});
    Object& Cover = Add("Cover", {100, 100, 400, 400});
    Object& Mask = Add("Mask", {0, 0, 1080, 1920});
    Object& Hint = Add(Mask, "Hint", {100, 100, 400, 400});

    GuidedScreen() {
        Cover.SetActive(false);
        Hint.Add<UITouchPass>().Mask = &Mask;
        RunFrames();
    }
    static void Touch(Float2 at) {
        Tap(at);
        EventSystem::Update();
    }
};

TEST(UITouchPass, TapsReachWhatLiesUnderTheMask) {
    GuidedScreen screen;
    int taps = 0;
    screen.Target.Add<Button>().Clicked.Add(nullptr, [&] { taps++; });
    screen.Touch({300, 300});
    EXPECT_EQ(taps, 1);
    screen.Touch({800, 800}); // on the mask
    EXPECT_EQ(taps, 1);

    // Only the topmost thing under the mask gets the touch; there is no search further down for
    // the button.
    screen.Cover.SetActive(true); // catches touches and does nothing with them
    screen.Touch({300, 300});
    EXPECT_EQ(taps, 1);
    // Two passes on top of each other mustn't send a touch to and fro for ever; it is dropped, so
    // the count stays 1.
    screen.Cover.Add<UITouchPass>(); // would hand them back
    screen.Touch({300, 300});
    EXPECT_EQ(taps, 1);
}

TEST(UITouchPass, ADragKeepsToWhatItBeganOn) {
    GuidedScreen screen;
    auto& list = screen.Target.Add<ScrollRect>();
    Object& content = screen.Add(screen.Target, "Content", {0, 0, 400, 2000});
    RunFrames();
    const float before = list.Content()->AnchoredPosition.Y;
    EventSystem::Press(0, {300, 200});
    // The last point, 700, is outside both the hint and the list, which end at 500; the drag item
    // must stay the same.
    for (const float y : {230.0f, 300.0f, 700.0f}) {
        EventSystem::Move(0, {300, y});
        EventSystem::Update();
    }
    EXPECT_EQ(screen.Hint.Get<UITouchPass>()->GetDragItem(), &screen.Target);
    EventSystem::Release(0, {300, 700});
    EventSystem::Update();
    EXPECT_NE(content.Rectangle->AnchoredPosition.Y, before);
    EXPECT_EQ(screen.Hint.Get<UITouchPass>()->GetDragItem(), nullptr);
}

TEST(ClickListener, AnActionMayWaitForTheNextTap) {
    TestCanvas canvas;
    Object& item = canvas.Add("Item", {0, 0, 100, 100});
    std::string heard;
    auto& listener = item.Add<ClickListener>();
    listener.ClickCallback.push_back([&] {
        // Adds to the list while it is being run through, so the vector may move its contents; the
        // new action waits for the next call.
        heard += "first ";
        listener.ClickCallback.push_back([&] { heard += "next "; });
    });
    listener.ClickCallback.push_back([&] { heard += "second "; });
    auto& touch = item.AddChild("Top").Add<UIGetTouch>();
    std::function<void()> step = [&] {
        heard += "guide ";
        // Replaces the very function that is running, which therefore has to live on until it
        // returns.
        touch.OnClickAction = [&] { heard += "end "; };
    };
    touch.OnClickAction = step;
    PointerEvent event;
    for (int i = 0; i < 3; i++) {
        listener.Invoke();
        touch.OnPointer(PointerEventKind::Click, event);
    }
    // First round: first, second, guide. Second round: next, end. Third round: nothing, since an
    // action is used up by its call.
    EXPECT_EQ(heard, "first second guide next end ");
}

TEST(OnlyWayOut, ATapBesideTheButtonPressesItUnlessTheCardHasJustComeOrOffersAChoice) {
    TestCanvas canvas;
    Object& card = canvas.Add("Card", {0, 0, 1000, 1000});
    card.Add<OnlyWayOut>();
    int confirmed = 0;
    canvas.Add(card, "Ok", {0, 0, 100, 100}).Add<Button>().Clicked.Add(nullptr, [&] { ++confirmed; });
    const auto tapBeside = [] { TestCanvas::Tap({800, 800}); };
    tapBeside();
    EXPECT_EQ(confirmed, 0) << "the second half of a double tap";
    RunFrames(60);
    tapBeside();
    EXPECT_EQ(confirmed, 1);
    canvas.Add(card, "Cancel", {200, 0, 100, 100}).Add<Button>();
    RunFrames();
    tapBeside();
    EXPECT_EQ(confirmed, 1);
}

} // namespace
} // namespace Dusktide
