/*
 * Turns the text of a .map file into the two grids of a MapData. The loader hands the whole file
 * to Read, which splits it into lines, takes the corner from the first and looks up each further
 * character in Cells. Any mismatch throws with its line number, so no half-filled map is returned.
 */
#include "battle/world/MapData.h"

#include "engine/assets/Asset.h"
#include "shell/config/Constant.h"

#include <cstdio>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace Dusktide {
namespace {

const AssetLoader s_Loader(".map", [](const std::filesystem::path& file) {
    std::ostringstream text;
    // A file that can't be opened leaves the text empty, and Read then throws because there are
    // fewer than two lines.
    text << std::ifstream(file).rdbuf();
    return Asset::Of(std::make_shared<const MapData>(MapData::Read(text.str())));
});

struct Cell {
    char Sign;
    GridNode Path, Wall;
};
// Path goes into Grid and Wall into WallGrid. A door closes the way at half the cost of a wall;
// like a low thing, it is open in WallGrid.
constexpr Cell Cells[] = {
    {'.', {true, 0}, {true, 0}},
    {' ', {true, 0}, {true, 0}},
    {'#', {false, Constant::BlockCost}, {false, 0}},
    {'o', {false, Constant::BlockCost}, {true, 0}},
    {'+', {false, Constant::BlockCost / 2}, {true, 0}},
};

} // namespace

MapData MapData::Read(std::string_view text) {
    std::vector<std::string_view> lines;
    while (!text.empty()) {
        // Without a final line break find gives npos, and the minimum makes the rest of the text
        // the last line. A single break at the end adds no empty line.
        const size_t end = std::min(text.find('\n'), text.size());
        lines.push_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    Int2 corner;
    char rest = 0;
    // The %c catches anything after the second number: -8,-12 yields 2 and passes, -8,-12x yields
    // 3 and fails. So does a carriage return left at the end.
    if (lines.size() < 2 || std::sscanf(std::string(lines[0]).c_str(), "%d,%d%c", &corner.X, &corner.Y, &rest) != 2)
        throw std::runtime_error("line 1: a map begins with the place of its lower left corner, as in -8,-12");

    const int width = static_cast<int>(lines[1].size()), height = static_cast<int>(lines.size()) - 1;
    MapData map;
    map.Grid = map.WallGrid = NativeGrid<GridNode>(width, height, 1, {float(corner.X), float(corner.Y), 0});
    for (int row = 1; row <= height; ++row) {
        const auto fail = [&](const std::string& what) {
            throw std::runtime_error("line " + std::to_string(row + 1) + ": " + what);
        };
        if (static_cast<int>(lines[row].size()) != width) fail("all lines of a map are equally long");
        for (int x = 0; x < width; ++x) {
            const char sign = lines[row][x];
            const auto cell = std::find_if(std::begin(Cells), std::end(Cells), [&](auto& c) { return c.Sign == sign; });
            if (cell == std::end(Cells)) fail(std::string("no cell is written ") + sign);
            // The first row drawn is the top one: with a height of 5, row 1 goes to y 4 and row 5
            // to y 0.
            map.Grid.SetGridObject(x, height - row, cell->Path);
            map.WallGrid.SetGridObject(x, height - row, cell->Wall);
        }
    }
    return map;
}

} // namespace Dusktide
