/*
 * Checks that a bar widens with its parent, which is 1080 wide: 200 * 1080 / 540 = 400, while an
 * original width of 0 leaves the bar as it is, and the height stays 50.
 */
#include "ui/widgets/WidthScaleAdapter.h"

#include "engine/ui/TestCanvas.h"

#include <gtest/gtest.h>

namespace Dusktide {

TEST(WidthScaleAdapter, WidensWithTheParent) {
    TestCanvas canvas;
    for (const auto& [original, width] :
         {std::pair(540.0f, 400.0f), std::pair(1080.0f, 200.0f), std::pair(0.0f, 200.0f)}) {
        Object& bar = canvas.Add("Bar", {0, 0, 200, 50});
        bar.Add<WidthScaleAdapter>().OriginalWidth = original;
        RunFrames();
        EXPECT_EQ(bar.Rectangle->Size(), (Float2{width, 50})) << original;
    }
}

} // namespace Dusktide
