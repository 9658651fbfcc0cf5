/*
 * Turns the text of a .map file into a MapData. Read splits it into lines, takes the corner from
 * the first, then looks and things up to the first empty line, and last the drawing. A drawn sign
 * fills the same cell of both grids and is kept in Rows, where GroundAt later looks up what lies
 * under things and walls. What Read can't accept throws through Fail, with the number of its line.
 */
#include "battle/map/MapData.h"

#include "engine/assets/Asset.h"
#include "engine/assets/ValueMarkup.h"
#include "tables/Constant.h"

#include <cctype>
#include <cstdio>
#include <fstream>
#include <iterator>
#include <sstream>
#include <stdexcept>

namespace Dusktide {
namespace {

const AssetLoader s_Loader(".map", [](const std::filesystem::path& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return Asset::Of(std::make_shared<const MapData>(MapData::Read(text.str())));
});

// Signs that GroundAt may answer with. The ~ is among the obstacles too: it blocks the way and is
// still a ground.
constexpr std::string_view Grounds = ".|-,:_;~= ";

struct Cell {
    char Sign;
    GridNode Path, Wall;
};
constexpr Cell Free{'.', {true, 0}, {true, 0}};
// Signs missing here, letters of things too, give a Free cell. The door costs less than BlockCost,
// so paths lead through it though it isn't walkable. Of these only # stops sight.
constexpr Cell Obstacles[] = {
    {'#', {false, Constant::BlockCost}, {false, 0}},
    {'o', {false, Constant::BlockCost}, {true, 0}},
    {'~', {false, Constant::BlockCost}, {true, 0}},
    {'+', {false, Constant::BlockCost / 2}, {true, 0}},
};

[[noreturn]] void Fail(size_t line, const std::string& what) {
    throw std::runtime_error("line " + std::to_string(line + 1) + ": " + what);
}

std::vector<std::string> Lines(std::string_view text) {
    std::vector<std::string> lines;
    while (!text.empty()) {
        const size_t end = std::min(text.find('\n'), text.size());
        lines.emplace_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return lines;
}

std::vector<std::string> Words(const std::string& line) {
    std::istringstream words(line);
    return {std::istream_iterator<std::string>(words), {}};
}

MapData::GroundLook ReadLook(size_t line, const std::vector<std::string>& words) {
    MapData::GroundLook look;
    for (size_t i = 1; i < words.size(); ++i) {
        if (!words[i].starts_with('#')) {
            look.Litter.push_back(words[i]);
            continue;
        }
        Color color;
        // The first colour is the fill, the second the rim; a third fails just as an unreadable
        // one does.
        if (look.Rim || !ReadMarkup(TypeOf<Color>(), &color, words[i])) Fail(line, "no colour is written " + words[i]);
        (look.Fill ? look.Rim : look.Fill) = color;
    }
    return look;
}

} // namespace

MapData MapData::Read(std::string_view text) {
    const std::vector<std::string> lines = Lines(text);
    Int2 corner;
    char rest = 0;
    // The %c catches anything left on the line: -8,-12 reads 2 values, -8,-12x reads 3 and fails.
    if (lines.size() < 2 || std::sscanf(lines[0].c_str(), "%d,%d%c", &corner.X, &corner.Y, &rest) != 2)
        Fail(0, "a map begins with the place of its lower left corner, as in -8,-12");

    MapData map;
    const auto gap = std::find(lines.begin(), lines.end(), "");
    const size_t first = gap == lines.end() ? 1 : static_cast<size_t>(gap - lines.begin()) + 1;
    for (size_t line = 1; line + 1 < first; ++line) {
        std::vector<std::string> words = Words(lines[line]);
        if (words.size() > 1 && words[0].size() == 1 && Grounds.find(words[0][0]) != std::string_view::npos) {
            map.Looks[words[0][0]] = ReadLook(line, words);
            continue;
        }
        if (words.size() < 2 || words[0].size() != 1 || !std::isalnum(words[0][0]) || words[0] == "o")
            Fail(line, "a thing is introduced by a letter, as in T tree");
        map.Things[words[0][0]].assign(words.begin() + 1, words.end());
    }
    if (first == lines.size()) Fail(first, "nothing is drawn");

    const auto width = lines[first].size();
    const auto height = static_cast<int>(lines.size() - first);
    map.Grid = NativeGrid<GridNode>(static_cast<int>(width), height, 1, {float(corner.X), float(corner.Y), 0});
    map.WallGrid = map.Grid;
    for (size_t line = lines.size(); line-- > first;) {
        if (lines[line].size() != width) Fail(line, "all lines of a map are equally long");
        const auto y = static_cast<int>(map.Rows.size());
        for (int x = 0; x < map.Grid.Width; ++x) {
            const char sign = lines[line][static_cast<size_t>(x)];
            const auto* cell = std::ranges::find(Obstacles, sign, &Cell::Sign);
            const bool isFree = cell == std::end(Obstacles);
            if (isFree && Grounds.find(sign) == std::string_view::npos && !map.Things.contains(sign))
                Fail(line, std::string("no cell is written ") + sign);
            map.Grid.SetGridObject(x, y, isFree ? Free.Path : cell->Path);
            map.WallGrid.SetGridObject(x, y, isFree ? Free.Wall : cell->Wall);
        }
        map.Rows.push_back(lines[line]);
    }
    return map;
}

// The nearest that is drawn above, below or beside it. The walls of houses stand on what is outside.
char MapData::GroundAt(Int2 cell) const {
    // A wall between a blank and grass gets the grass, as the blank is passed over for walls.
    const bool isWall = SignAt(cell) == '#';
    // Away 0 is the cell itself. At equal distance below wins, then above, left and right.
    for (int away = 0; away < std::max(Grid.Width, Grid.Height); ++away)
        for (const Int2 step : {Int2{0, -away}, {0, away}, {-away, 0}, {away, 0}}) {
            const char sign = SignAt(cell + step);
            const bool isGround = sign && Grounds.find(sign) != std::string_view::npos;
            if (isGround && !(isWall && sign == ' ')) return sign;
        }
    return '.';
}

} // namespace Dusktide
