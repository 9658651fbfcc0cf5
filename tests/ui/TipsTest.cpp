/*
 * Checks two ways of sharing room for notices: TopTip plays them one at a time, RightTip gives
 * each key a place in a column. Notices log their start and end in a shared string, so an overlap
 * would read "a( b( " there.
 */
#include "engine/scene/Frames.h"
#include "engine/ui/TestCanvas.h"
#include "ui/RightTip.h"
#include "ui/TopTip.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

std::string s_Shown;

struct Notice : UIObjectBase {
    // When set, the routine ends without disposing of the notice; the queue has to go on and clear
    // it away all the same.
    bool Forgets = false; // to dispose itself
    Routine RunFlowchart() override {
        s_Shown += Owner().Name + "( ";
        co_await Seconds(1);
        s_Shown += ") ";
        if (!Forgets) Dispose();
    }
};

TEST(TopTip, ShowsOneNoticeAfterTheOther) {
    TestScene scene;
    s_Shown.clear();
    auto& tips = scene.Top.Add<TopTip>();
    for (const char* name : {"a", "b", "c"}) tips.AddUIObjectBase(scene.Top.AddChild(name).Add<Notice>());
    scene.Top.Find<Notice>("b")->Forgets = true;
    RunFrames(32 * 4);
    EXPECT_EQ(s_Shown, "a( ) b( ) c( ) ");
    EXPECT_TRUE(scene.Top.Children().empty());
}

struct Offer : UISlotBase {};

TEST(RightTip, PlacesAreTakenFromAboveAndGivenBack) {
    TestCanvas canvas;
    auto& column = canvas.Top.Add<RightTip>();
    column.Prefab = &canvas.Add("Place", {0, 0, 100, 100});
    int made = 0;
    const auto create = [&](Object& place) -> UISlotBase* {
        // Only the first three calls set a height, 900, 800 and 700; a later one leaves the place
        // where it was.
        if (made++ < 3) place.Rectangle->AnchoredPosition.Y = 1000.0f - 100.0f * static_cast<float>(made);
        return &place.Add<Offer>();
    };
    const auto require = [&](const char* key) { return column.RequireSlot<Offer>(key, create); };
    const auto height = [](const Offer* offer) { return offer->Owner().Rectangle->AnchoredPosition.Y; };

    Offer* first = require("blood");
    EXPECT_EQ(require("blood"), first);
    Offer *second = require("brain"), *third = require("money");
    EXPECT_EQ(made, 3);
    // Freed from below and hidden twice: the next key must still get 800, the upper place, and the
    // one after it 700, not 800 again.
    for (Offer* offer : {third, second}) {
        offer->Show();
        offer->Hide();
        offer->Hide();
    }
    RunFrames();
    EXPECT_EQ(height(require("energy")), 800);
    EXPECT_EQ(height(require("money")), 700);
    EXPECT_EQ(require("blood"), first);
}

} // namespace
} // namespace Dusktide
