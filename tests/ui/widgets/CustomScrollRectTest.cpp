/*
 * Lets a three-page scroller turn by itself, then by swipe and wheel. The wait helper steps
 * through time at 32 frames a second and returns the page numbers in the order they came up,
 * adding one only when it changes. After a turn the content has to rest at -690 times the page
 * number.
 */
#include "ui/widgets/CustomScrollRect.h"

#include "battle/world/TimeSystem.h"
#include "engine/ui/TestCanvas.h"

#include <gtest/gtest.h>

namespace Dusktide {

TEST(CustomScrollRect, TurnsItsPagesRoundAndRound) {
    TestCanvas canvas;
    Object& view = canvas.Add("View", {0, 0, 690, 400});
    auto& pages = view.Add<CustomScrollRect>();
    pages.Horizontal = true;
    pages.Vertical = false;
    Object& content = canvas.Add(view, "Content", {0, 0, 690 * 3, 400});
    for (const char* page : {"One", "Two", "Three"}) content.AddChild(page);
    Object& marks = canvas.Top.AddChild("Marks");
    RunFrames();
    pages.Init(690, marks);

    const auto wait = [&](float seconds) {
        std::string seen;
        for (int i = 0; i < static_cast<int>(seconds * 32); i++) {
            pages.RefreshShow();
            RunFrames();
            const std::string now = std::to_string(pages.GetCurrentIndex());
            if (!seen.ends_with(now)) seen += now;
        }
        return seen;
    };
    // Three turns in 18 seconds and not a fourth, so a page takes more than 4.5 and at most 6
    // seconds; the 12 seconds of pause would have had time for two.
    EXPECT_EQ(wait(18), "0120");
    TimeSystem::Pause();
    EXPECT_EQ(wait(12), "0");
    TimeSystem::Resume();

    // The swipe covers 400, past the half of 690 at 345, so it goes on to the next page.
    canvas.Swipe({600, 100}, {200, 100}); // by hand, more than half a page
    EventSystem::Update();
    EXPECT_EQ(wait(1), "1");
    EXPECT_NEAR(content.Rectangle->AnchoredPosition.X, -690, 1);

    EventSystem::Wheel({300, 100}, -1);
    EXPECT_EQ(wait(1), "2");
    EXPECT_NEAR(content.Rectangle->AnchoredPosition.X, -1380, 1);
}

} // namespace Dusktide
