/*
 * Works the controls through simulated touches and typing and checks what they report. Each test
 * places controls on a canvas whose Y grows upwards, sends taps, swipes or text through the event
 * system, and compares the collected events or the resulting positions. Controls tell of real
 * changes and keep quiet when a value stays the same. The scrolling tests share a view 1000 high
 * and vary the content in it, up to a virtual list that reuses its cells.
 */
#include "engine/scene/Tween.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/VirtualList.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

TEST(Toggle, InAGroupOneIsOn) {
    TestCanvas canvas;
    Object& tabs = canvas.Add("Tabs", {0, 0, 300, 100});
    tabs.Add<ToggleGroup>();
    std::string heard;
    std::vector<Toggle*> toggles;
    for (int i = 0; i < 3; i++) {
        // The tabs lie side by side, each 100 wide, so a tap at X 150 hits the middle one.
        toggles.push_back(&TestCanvas::Add(tabs, "Tab", {100.0f * static_cast<float>(i), 0, 100, 100}).Add<Toggle>());
        toggles[i]->Changed.Add(nullptr, [&heard, i](bool on) { heard += std::to_string(i) + (on ? "+" : "-"); });
    }
    toggles[0]->SetOn(true);
    toggles[0]->SetOn(true); // no change, no event
    TestCanvas::Tap({150, 50});
    TestCanvas::Tap({150, 50}); // the only one that is on stays on
    // Destroying the toggle that is on reports nothing, and the group must not try to switch it
    // off when the next one goes on.
    toggles[1]->Owner().Destroy();
    toggles[2]->SetOn(true);
    EXPECT_EQ(heard, "0+0-1+2+");
    // Without its group a toggle may be switched off with none left on.
    tabs.Get<ToggleGroup>()->SetEnabled(false);
    toggles[2]->SetOn(false);
    EXPECT_EQ(heard, "0+0-1+2+2-");
}

TEST(Slider, FollowsTheFingerAndTellsOfChangesOnly) {
    TestCanvas canvas;
    auto& slider = canvas.Add("Slider", {100, 100, 400, 100}).Add<Slider>();
    slider.Max = 10;
    slider.WholeNumbers = true;
    std::vector<float> heard;
    slider.Changed.Add(nullptr, [&](float value) { heard.push_back(value); });
    // The track runs from X 100 to 500: pressing at 300 is half of it and gives 5, and 900 lies
    // beyond the end and gives 10.
    TestCanvas::Swipe({300, 150}, {900, 150}, 1);
    slider.SetValue(10);
    // Values out of range are clamped, so -3 is heard as 0, while the 10 before it changed
    // nothing.
    slider.SetValue(-3);
    EXPECT_EQ(heard, (std::vector<float>{5, 10, 0}));
}

TEST(InputField, TakesWhatItsFilterAndLimitAllow) {
    TestCanvas canvas;
    auto& field = canvas.Add("Field", {0, 0, 500, 100}).Add<InputField>();
    std::string ended;
    field.Ended.Add(nullptr, [&](const std::string& text) { ended += text + "|"; });
    field.Filter = ContentFilter::LettersAndDigits;
    field.CharacterLimit = 4;

    EventSystem::Type("x"); // not selected yet
    TestCanvas::Tap({50, 50});
    // The backspace takes away the second sign as a whole, the filter drops "!", the emoji and the
    // blanks, even the one inside "7 b", and "c" is one too many. The limit counts characters and
    // not bytes, as the first one alone takes three in UTF-8.
    for (const char* typed : {"僵", "尸", "\b", "!", "é", "🧟", " ", "7 b", "c"}) EventSystem::Type(typed);
    EXPECT_EQ(field.Content, "僵é7b");
    EventSystem::Type("\n");
    // Enter has ended the input, so this backspace must not delete anything. The second "ended"
    // entry shows the text unharmed.
    EventSystem::Type("\b");
    TestCanvas::Tap({50, 50});
    TestCanvas::Tap({900, 900}); // elsewhere
    EXPECT_EQ(ended, "僵é7b|僵é7b|");
}

TEST(InputField, ShowsTheEndOfALongTextOnlyWhileItIsWritten) {
    TestCanvas canvas;
    Object& place = canvas.Add("Field", {0, 0, 200, 100});
    Text& shown = TestCanvas::Add(place, "Text", {0, 0, 200, 100}).Add<Text>();
    place.Add<InputField>().SetText("first, second and third");
    // At rest the text begins with its first word and is cut at the end; while the field is
    // selected it is cut at the front, so that the place of writing stays in sight.
    EXPECT_TRUE(shown.Content.starts_with("first") && !shown.Content.ends_with("third")) << shown.Content;
    TestCanvas::Tap({50, 50});
    EXPECT_TRUE(shown.Content.ends_with("third") && !shown.Content.starts_with("first")) << shown.Content;
    EventSystem::Type("\n");
    EXPECT_TRUE(shown.Content.starts_with("first")) << shown.Content;
}

struct Scrolling : testing::Test, TestCanvas {
    Object& View = Add("View", {0, 0, 400, 1000});
    RectTransform* Fill(float height) {
        RectTransform* content = TestCanvas::Add(View, "Content", {0, 0, 400, height}).Rectangle;
        // Hangs the content by its upper left corner, so position 0 shows its beginning and
        // scrolling on makes Y grow.
        content->AnchorMin = content->AnchorMax = content->Pivot = {0, 1};
        content->AnchoredPosition = {};
        return content;
    }
};

TEST_F(Scrolling, GivesWayBeyondItsEndAndComesBack) {
    const RectTransform* content = Fill(3000);
    auto& scroll = View.Add<ScrollRect>();
    EventSystem::Press(0, {200, 500});
    EventSystem::Move(0, {200, 400});
    EXPECT_LT(content->AnchoredPosition.Y, 0);
    // The finger went down by 100 at the upper end. The content follows, but lags clearly behind.
    EXPECT_GT(content->AnchoredPosition.Y, -80);
    EventSystem::Release(0, {200, 400});
    RunFrames(40);
    EXPECT_NEAR(content->AnchoredPosition.Y, 0, 0.5f);

    // The threshold is used up before a drag begins, so it is added here to move the content by
    // exactly 500.
    Swipe({200, 200}, {200, 700 + EventSystem::DragThreshold});
    EXPECT_FLOAT_EQ(content->AnchoredPosition.Y, 500);
    // Of 3000 - 1000 = 2000 units that can be scrolled, 500 are done. The normalized position
    // counts from the bottom, hence 0.75.
    EXPECT_EQ(scroll.NormalizedPosition(), (Float2{0, 0.75f}));
    scroll.SetNormalizedPosition({0, 0});
    EXPECT_EQ(content->AnchoredPosition.Y, 2000);
}

TEST_F(Scrolling, GlidesOnAfterASwipeBetweenTwoFrames) {
    const RectTransform* content = Fill(3000);
    View.Add<ScrollRect>();
    RunFrames(2);
    // The whole swipe happens without a frame in between, so the speed for gliding on has to come
    // from the touch events themselves.
    EventSystem::Press(0, {200, 200});
    EventSystem::Move(0, {200, 300});
    EventSystem::Release(0, {200, 400});
    const float swiped = content->AnchoredPosition.Y;
    RunFrames(10);
    EXPECT_GT(content->AnchoredPosition.Y, swiped + 200);
}

TEST_F(Scrolling, LeavesADragAcrossToTheListAround) {
    const RectTransform* list = Fill(3000);
    View.Add<ScrollRect>();
    // Begins 2500 above the lower end of the content, which puts it between 500 and 800 in the
    // view, under the first swipe.
    Object& row = TestCanvas::Add(list->Owner(), "Row", {0, 2500, 400, 300});
    RectTransform* cards = TestCanvas::Add(row, "Content", {0, 0, 2000, 300}).Rectangle;
    auto& sideways = row.Add<ScrollRect>();
    sideways.Horizontal = true;
    sideways.Vertical = false;

    Swipe({200, 600}, {200, 800});
    // The row can't scroll up or down, so the drag goes to the list: 200 less the threshold of 20.
    EXPECT_EQ(list->AnchoredPosition.Y, 180);
    // The row has moved up by 180 and now spans 680 to 980, so this swipe still begins on it.
    Swipe({300, 750}, {100, 740});
    EXPECT_NEAR(cards->AnchoredPosition.X, -180, 1);
    EXPECT_EQ(list->AnchoredPosition.Y, 180);
}

struct NumberCell : ListCell<int> {
    // Writes the number into the object's name, by which the test can tell what each cell shows.
    void UpdateContent(const int& number) override { Owner().Name = "Cell " + std::to_string(number); }
};
REFLECT_DERIVED(NumberCell, Component)
struct NumberList : ListOf<int> {};

TEST_F(Scrolling, AVirtualListMakesOnlyTheCellsInSight) {
    Object& content = Fill(0)->Owner();
    TestCanvas::Add(content, "Cell", {0, 0, 400, 100}).Add<NumberCell>();
    auto& list = View.Add<NumberList>();
    std::vector<int> numbers(500);
    for (int i = 0; i < 500; i++) numbers[i] = i * 10;
    list.UpdateData(numbers);

    const auto shown = [&] {
        std::vector<std::string> names;
        for (const NumberCell* cell : content.GetAllInChildren<NumberCell>()) names.push_back(cell->Owner().Name);
        std::sort(names.begin(), names.end());
        return names;
    };
    // Ten cells of 100 fill the view, and one more is kept at the edge.
    EXPECT_EQ(shown().size(), 11u);
    list.JumpTo(100);
    EXPECT_EQ(list.CurrentPosition(), 100);
    EXPECT_EQ(shown().front(), "Cell 1000");
    // Names are sorted as text, but from 1000 to 1100 all have four digits, so the order is that
    // of the numbers.
    EXPECT_EQ(shown().back(), "Cell 1100");
    // A jump reuses the cells that exist instead of leaving the old ones behind.
    EXPECT_LE(content.Children().size(), 13);
    list.JumpTo(499); // the last one lies at the lower end
    // Ten cells fit below each other, so the last possible position is 500 - 10.
    EXPECT_EQ(list.CurrentPosition(), 490);
    list.UpdateData({1, 2});
    EXPECT_EQ(shown(), (std::vector<std::string>{"Cell 1", "Cell 2"}));
    EXPECT_EQ(list.CurrentPosition(), 0);
}

} // namespace
} // namespace Engine
