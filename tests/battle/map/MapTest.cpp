/*
 * Checks how a drawn map becomes two grids, one for walking and one for sight, how errors in a
 * drawing are reported, and how NativeGrid converts between places, cells and indices.
 */
#include "battle/map/MapData.h"

#include <gtest/gtest.h>
#include <stdexcept>

namespace Dusktide {
namespace {

TEST(Map, ReadsWhatIsDrawn) {
    // The first line is the lower left corner, and rows are drawn from the top, so the last one
    // starts at y -1. Walls block both walking and sight, while + and o block only walking.
    // Outside the map both are blocked.
    const MapData map = MapData::Read("-2,-1\n"
                                      ".#+\n"
                                      "o. \n");
    const struct {
        Float2 At;
        bool IsWalkable, LetsSee;
    } cases[] = {
        {{-1.5f, 0.5f}, true, true},   {{-0.5f, 0.5f}, false, false}, {{0.5f, 0.5f}, false, true},
        {{-1.5f, -0.5f}, false, true}, {{0.5f, -0.5f}, true, true},   {{-2.5f, -0.5f}, false, false},
    };
    for (const auto& test : cases) {
        const Int2 cell = map.Grid.GetXY(test.At);
        EXPECT_EQ(map.Grid.GetGridObject(cell).IsWalkable, test.IsWalkable) << test.At.X << "," << test.At.Y;
        EXPECT_EQ(map.WallGrid.GetGridObject(cell).IsWalkable, test.LetsSee) << test.At.X << "," << test.At.Y;
    }
}

TEST(Map, SaysWhereADrawingIsWrong) {
    const struct {
        const char *Text, *Error;
    } cases[] = {{"", "line 1"}, {"3;4\n..", "line 1"}, {"0,0\n...\n..", "line 3"}, {"0,0\n...\n.?.", "line 3"}};
    for (const auto& test : cases) {
        try {
            MapData::Read(test.Text);
            ADD_FAILURE() << test.Text;
        } catch (const std::runtime_error& error) {
            EXPECT_EQ(std::string(error.what()).substr(0, 6), test.Error);
        }
    }
}

TEST(NativeGrid, KeepsCellsAndPlacesApart) {
    const NativeGrid<int> grid(3, 5, 2, {-4, 10, 0});
    for (int y = 0; y < 5; ++y)
        for (int x = 0; x < 3; ++x) EXPECT_EQ(grid.GetXYByIndex(grid.GetIndex(x, y)), (Int2{x, y}));
    // Half a cell left of the origin must round down to -1; cutting off the fraction would give 0.
    EXPECT_EQ(grid.GetXY(Float2{-5, 10}), (Int2{-1, 0}));
    EXPECT_EQ(grid.GetArea(), (Rect{-4, 10, 6, 10}));
    EXPECT_EQ(grid.GetCenter({1, 1}), (Float2{-1, 13}));
    // Cell 0,0 reaches from -4 to -2 and from 10 to 12. Each coordinate is pulled in to 0.01 from
    // the nearest border, and Z is kept.
    const Float3 inside = grid.MakePosInCell({100, 0, 7}, {0, 0});
    EXPECT_FLOAT_EQ(inside.X, -2.01f);
    EXPECT_FLOAT_EQ(inside.Y, 10.01f);
    EXPECT_EQ(inside.Z, 7);
    int x = -3, y = 7;
    grid.ValidateGridPosition(x, y);
    EXPECT_EQ((Int2{x, y}), (Int2{0, 4}));
}

} // namespace
} // namespace Dusktide
