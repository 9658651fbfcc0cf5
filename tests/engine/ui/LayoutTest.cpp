/*
 * Checks where rectangles end up and how large they are, by reading the numbers straight after a
 * change. The layout tests run no frame in between: a size must be right when it is asked for,
 * even if the cause lies in a nested child. Objects are hung in a test canvas, whose helper puts
 * anchors and pivots in the lower left corner; the tests then change anchors, content or layout
 * settings.
 */
#include "engine/draw/Camera.h"
#include "engine/scene/Tween.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/Text.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

TEST(RectTransform, FollowsItsAnchorsOnEveryScreen) {
    TestCanvas canvas;
    RectTransform& bar = *canvas.Add("Bar", {}).Rectangle;
    bar.AnchorMin = {0, 1};
    bar.AnchorMax = {1, 1};
    // Measured from the anchors: 20 in from either side leaves 1080 - 40 = 1040, and from 120 to
    // 20 below the top edge is 100 high.
    bar.SetOffsets({20, -120}, {-20, -20});
    RectTransform& icon = *TestCanvas::Add(bar.Owner(), "Icon", {0, 0, 50, 50}).Rectangle;
    icon.AnchorMin = icon.AnchorMax = {1, 0.5f};

    EXPECT_EQ(bar.Size(), (Float2{1040, 100}));
    Screen::SetPixels({720, 960}); // 1440 × 1920 units
    EXPECT_EQ(bar.Size(), (Float2{1400, 100}));
    EXPECT_EQ(icon.LocalPosition().Xy(), (Float2{1400, 50}));
}

TEST(RectTransform, StandsInTheBattlefieldUnderTheCamera) {
    TestCanvas canvas;
    Object& eye = canvas.TestScene::Top.AddChild("Eye");
    eye.Tag = "MainCamera";
    eye.LocalPosition = {100, 50, -10};
    eye.Add<Camera>().OrthographicSize = 9.6f; // 100 units of the canvas are one of the world
    Object& counter = canvas.Add("Counter", {540, 960, 10, 10});

    EXPECT_NEAR(counter.WorldPosition().X, 100, 1e-3);
    EXPECT_NEAR(counter.WorldPosition().Y, 50, 1e-3);
    // One unit right and two up in the world are 100 and 200 on the canvas, from (540, 960) to
    // (640, 1160).
    counter.SetWorldPosition({101, 52, 0});
    EXPECT_NEAR(counter.Rectangle->AnchoredPosition.X, 640, 1e-2);
    EXPECT_NEAR(counter.Rectangle->AnchoredPosition.Y, 1160, 1e-2);
}

TEST(RectTransform, MovesWithWhoeverWritesItsLocalPosition) {
    TestCanvas canvas;
    Object& panel = canvas.Add("Panel", {100, 100, 50, 50});
    // A write to the plain position has to become an anchored one: the canvas counts local
    // positions from its middle, the anchor from its corner.
    TweenLocalPosition(panel, {0, 0, 0}, 0);
    AdvanceTweens(0.1f, 0.1f);
    EXPECT_EQ(panel.Rectangle->LocalPosition().Xy(), Float2{});
    EXPECT_EQ(panel.Rectangle->AnchoredPosition, (Float2{540, 960})); // the middle of the canvas
}

TEST(Layout, AnswersForContentThatHasJustChanged) {
    TestCanvas canvas;
    Object& list = canvas.Add("List", {0, 0, 400, 10});
    list.Rectangle->Fit = SizeFit::Height;
    auto& group = list.Add<LayoutGroup>();
    group.Spacing.Y = 10;
    group.Padding = {0, 5, 0, 20};
    group.FillWidth = true;
    Object& first = TestCanvas::Add(list, "First", {0, 0, 100, 100});
    Object& inner = TestCanvas::Add(list, "Inner", {0, 0, 100, 0});
    inner.Rectangle->Fit = SizeFit::Height;
    inner.Add<LayoutGroup>();
    Object& deep = TestCanvas::Add(inner, "Deep", {0, 0, 30, 40});

    // Padding 5 + 20, the first child 100, spacing 10 and the inner list 40 make 175.
    EXPECT_EQ(list.Rectangle->Size(), (Float2{400, 175}));
    EXPECT_EQ(inner.Rectangle->Size(), (Float2{400, 40}));
    deep.Rectangle->SizeDelta.Y = 140;
    EXPECT_EQ(list.Rectangle->Size().Y, 275);
    first.Destroy();
    // The destroyed child leaves at once and takes its spacing with it: 25 + 140.
    EXPECT_EQ(list.Rectangle->Size().Y, 165);
    EXPECT_EQ(inner.Rectangle->LocalPosition().Y, 5); // its pivot is its lower corner
}

TEST(Layout, ElementsSayWhatTheyNeedAndGridsWrap) {
    TestCanvas canvas;
    Object& list = canvas.Add("List", {0, 0, 500, 300});
    auto& group = list.Add<LayoutGroup>();
    std::vector<RectTransform*> cells;
    for (int i = 0; i < 5; i++) cells.push_back(TestCanvas::Add(list, "Cell", {0, 0, 100, 50}).Rectangle);

    auto& element = cells[0]->Owner().Add<LayoutElement>();
    // -1 asks for nothing, so the width stays 100.
    element.MinSize = {-1, 90};
    EXPECT_EQ(cells[0]->Size(), (Float2{100, 90}));
    element.MinSize = {-1, 60}; // shrinks again
    EXPECT_EQ(cells[1]->LocalPosition().Y, 300 - 60 - 50);

    group.Direction = LayoutDirection::Grid;
    group.CellSize = {200, 80};
    group.Spacing = {20, 10};
    // Two cells and a gap take 420 of 500, a third would need 640. The fourth cell is thus in the
    // second row at x = 200 + 20 and y = 300 - 80 - 10 - 80.
    EXPECT_EQ(cells[0]->LocalPosition().Xy(), (Float2{0, 220}));
    EXPECT_EQ(cells[3]->LocalPosition().Xy(), (Float2{220, 130}));
    group.Align = TextAlign::Bottom;
    EXPECT_EQ(cells[4]->LocalPosition().Xy(), (Float2{150, 0})); // the last row, alone and centred
}

TEST(Layout, ATextTakesTheRoomOfItsLines) {
    TestCanvas canvas;
    Object& list = canvas.Add("List", {0, 0, 300, 0});
    list.Add<LayoutGroup>().FillWidth = true;
    list.Rectangle->Fit = SizeFit::Height;
    auto& text = list.AddChild("Text").Add<Text>();
    text.Owner().Rectangle->Fit = SizeFit::Height;
    text.Content = "one";
    const float line = list.Rectangle->Size().Y;
    EXPECT_GT(line, 30);
    text.Content = "one two three four five six seven";
    EXPECT_GE(list.Rectangle->Size().Y, line * 1.9f);
    EXPECT_EQ(text.Owner().Rectangle->Size().X, 300);

    text.Owner().SetParent(canvas.Top);
    // Outside the group nothing sets the width any more, so it follows the words.
    text.Owner().Rectangle->Fit = SizeFit::Both;
    EXPECT_GT(text.Owner().Rectangle->Size().X, 400);
}

} // namespace
