/*
 * Packs many small pictures onto pages and checks the places they get. Each page is modelled as a
 * grid of quarter size in which a picture claims its cells and a gap, so a cell claimed twice
 * means two pictures are too close. A picture that can't fit a page with its border has to throw.
 */
#include "workshop/AtlasWriter.h"

#include <gtest/gtest.h>
#include <random>

namespace Workshop {
namespace {

// Pages are drawn down to a quarter of their size: there, too, pictures may not touch.
TEST(AtlasWriter, PicturesKeepApartAtAQuarterOfTheirSize) {
    // The fixed seed gives the same sizes in every run, so a failure can be repeated.
    std::minstd_rand random(7);
    std::vector<Int2> sizes;
    for (int i = 0; i < 400; i++)
        sizes.push_back({1 + static_cast<int>(random() % 90), 1 + static_cast<int>(random() % 120)});
    const Int2 page{512, 512};
    const std::vector<Slot> slots = Pack(sizes, page);

    std::vector<std::vector<int>> quarter(1 + std::ranges::max(slots, {}, &Slot::Page).Page,
                                          std::vector<int>(128 * 128, -1));
    EXPECT_GT(quarter.size(), 1u);
    for (int i = 0; i < 400; i++) {
        const auto [number, at] = slots[i];
        ASSERT_TRUE(at.X >= 4 && at.Y >= 4 && at.X + sizes[i].X <= page.X - 4 && at.Y + sizes[i].Y <= page.Y - 4);
        // A picture at 4 with a height of 5 covers rows 4 to 8, so cells 1 and 2, and claims 3 as
        // well. The border checked above keeps this inside the grid: the last row is at most 507,
        // and 507 / 4 + 1 is 127.
        for (int y = at.Y / 4; y <= (at.Y + sizes[i].Y - 1) / 4 + 1; y++) // one more: the gap
            for (int x = at.X / 4; x <= (at.X + sizes[i].X - 1) / 4 + 1; x++) {
                int& owner = quarter[number][y * 128 + x];
                ASSERT_EQ(owner, -1) << "pictures " << owner << " and " << i;
                owner = i;
            }
    }
}

TEST(AtlasWriter, APictureLargerThanAPageIsRefused) {
    // With 4 pixels of border on both sides, 2040 is the widest that fits.
    EXPECT_THROW(Pack({{2045, 10}}, {2048, 2048}), std::runtime_error);
}

} // namespace
} // namespace Workshop
