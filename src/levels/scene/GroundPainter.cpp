/*
 * Paints the ground of a map into m_Ground, from the signs of its cells. Paint works from the
 * bottom up: a lawn under everything, then each kind of ground with a rim, then houses, tiles and
 * small pictures cell by cell. For a kind of ground, Cover builds a Field that says how much of it
 * is near each point, and Fill cuts out the part above a level, which rounds the corners of the
 * cells. Chance comes from RandomAt, seeded by position, so a map looks the same each time.
 * Colours of the map's own Looks go before the defaults here.
 */
#include "levels/scene/GroundPainter.h"

#include "engine/core/Random.h"
#include "tables/Constant.h"

#include <array>

namespace Dusktide {
namespace {

using Constant::Bytes;

constexpr int Fineness = 4;   // steps a cell, for the corners
constexpr int Margin = 5;     // cells around the map, for those who see past its edge
constexpr float Beyond = 100; // what the outermost of them are longer, for wide windows

constexpr Color Grass = Bytes(46, 68, 63), Earth = Bytes(74, 68, 66), Pavement = Bytes(86, 92, 108),
                Street = Bytes(60, 67, 88), Rim = Bytes(37, 42, 58), Floor = Bytes(104, 83, 74),
                Wall = Bytes(54, 47, 58), Water = Bytes(38, 66, 100), Shore = Bytes(96, 104, 98),
                Tiles = Bytes(104, 130, 134), Grout = Bytes(84, 108, 114);

// The same at every start, as if somebody had drawn it.
Random RandomAt(int x, int y) {
    // Different factors keep (1, 2) and (2, 1) apart, and the last term gives (0, 0) a seed other
    // than zero. Unsigned arithmetic wraps where signed would overflow.
    return Random(static_cast<uint32_t>(x) * 73856093u ^ static_cast<uint32_t>(y) * 19349663u ^ 0x5bd1e995u);
}

} // namespace

// How much of a kind of ground is near each point: 0 to 1, with soft steps. Its half is the edge.
struct GroundPainter::Field {
    Int2 Size;
    Float2 Origin;
    std::vector<float> Values;

    Field(const MapData& map, std::string_view signs) {
        const NativeGrid<GridNode>& grid = map.Grid;
        // One point more than there are steps, to close the last one: a width of 20 gives (20 +
        // 10) * 4 + 1 = 121.
        Size = Int2{(grid.Width + 2 * Margin) * Fineness + 1, (grid.Height + 2 * Margin) * Fineness + 1};
        Origin = grid.OriginalPos.Xy() - Float2{Margin, Margin};
        Values.resize(static_cast<size_t>(Size.X) * Size.Y);
        // Cells outside the map repeat the nearest one on its edge, so a street that reaches the
        // edge runs on through the margin.
        const auto isCovered = [&](int x, int y) {
            const Int2 cell{std::clamp(x, 0, grid.Width - 1), std::clamp(y, 0, grid.Height - 1)};
            return signs.find(map.GroundAt(cell)) != std::string_view::npos;
        };
        // One more ring of cells than the margin, because the square around an outermost point
        // reaches half a cell further. Without it Share would read past the end.
        std::vector<char> covered(static_cast<size_t>(grid.Width + 2 * Margin + 2) * (grid.Height + 2 * Margin + 2));
        const int row = grid.Width + 2 * Margin + 2;
        for (size_t i = 0; i < covered.size(); ++i)
            covered[i] = isCovered(static_cast<int>(i) % row - Margin - 1, static_cast<int>(i) / row - Margin - 1);
        for (int y = 0; y < Size.Y; ++y)
            for (int x = 0; x < Size.X; ++x) At(x, y) = Share(covered, row, x, y);
    }

    float& At(int x, int y) { return Values[static_cast<size_t>(x + y * Size.X)]; }
    float At(int x, int y) const { return Values[static_cast<size_t>(x + y * Size.X)]; }
    // Only the outermost points are moved, so the last strip of squares is stretched over the
    // distance and no further points are needed.
    Float2 PlaceOf(int x, int y) const {
        const auto place = [](int step, int count) {
            const float beyond = step == 0 ? -Beyond : step + 1 == count ? Beyond : 0;
            return static_cast<float>(step) / Fineness + beyond;
        };
        return Origin + Float2{place(x, Size.X), place(y, Size.Y)};
    }

    // The part of the cell-sized square around a point that is covered.
    static float Share(const std::vector<char>& covered, int row, int x, int y) {
        // Cell 0 of covered lies one cell before the field's first point, and values belong to
        // cell centres, hence 1 - 0.5. At x = 4 this gives 1.5, halfway between cells 1 and 2. If
        // just one of them is covered, all along the border, the share is 0.5, so that level
        // follows the border.
        const float cx = static_cast<float>(x) / Fineness + 0.5f, cy = static_cast<float>(y) / Fineness + 0.5f;
        const int left = FloorToInt(cx), low = FloorToInt(cy);
        const float fx = cx - static_cast<float>(left), fy = cy - static_cast<float>(low);
        const auto is = [&](int dx, int dy) {
            return static_cast<float>(covered[static_cast<size_t>(left + dx + (low + dy) * row)]);
        };
        return Lerp(Lerp(is(0, 0), is(1, 0), fx), Lerp(is(0, 1), is(1, 1), fx), fy);
    }
};

// Every square between four points is cut along the line where the field passes the level.
void GroundPainter::Fill(const Field& field, float level, Color color) {
    const std::array<Int2, 4> corners{{{0, 0}, {1, 0}, {1, 1}, {0, 1}}};
    for (int y = 0; y + 1 < field.Size.Y; ++y)
        for (int x = 0; x + 1 < field.Size.X; ++x) {
            // No corner is above the level, so nothing of this square is painted.
            if (std::max({field.At(x, y), field.At(x + 1, y), field.At(x, y + 1), field.At(x + 1, y + 1)}) <= level)
                continue;
            // A row of squares that are covered all over is one long piece.
            int end = x;
            while (end + 1 < field.Size.X && std::min({field.At(end, y), field.At(end + 1, y), field.At(end, y + 1),
                                                       field.At(end + 1, y + 1)}) > level)
                ++end;
            if (end > x) {
                const Float2 piece[] = {field.PlaceOf(x, y), field.PlaceOf(end, y), field.PlaceOf(end, y + 1),
                                        field.PlaceOf(x, y + 1)};
                m_Ground.Fill(piece, {&color, 1});
                // The loop's own step then leads to end, the first square that isn't covered all
                // over.
                x = end - 1;
                continue;
            }
            std::vector<Float2> piece;
            // Goes round the square, keeping corners above the level and adding a point wherever
            // an edge crosses it. A corner of exactly the level counts as outside. Two opposite
            // corners above it give one joined piece of six points.
            for (size_t i = 0; i < 4; ++i) {
                const Int2 a = corners[i], b = corners[(i + 1) % 4];
                const float at = field.At(x + a.X, y + a.Y) - level, next = field.At(x + b.X, y + b.Y) - level;
                const Float2 from = field.PlaceOf(x + a.X, y + a.Y), to = field.PlaceOf(x + b.X, y + b.Y);
                if (at > 0) piece.push_back(from);
                // Values 0.75 and 0.25 at a level of 0.38 cross at 0.37 / 0.5 = 0.74 of the way.
                // The two signs differ here, so the divisor is never zero.
                if ((at > 0) != (next > 0)) piece.push_back(Lerp(from, to, at / (at - next)));
            }
            if (piece.size() >= 3) m_Ground.Fill(piece, {&color, 1});
        }
}

// The first sign chooses the look for the whole group, so signs must not be empty.
void GroundPainter::Cover(std::string_view signs, Color color, Color rim) {
    const Field field(m_Map, signs);
    const MapData::GroundLook look = LookOf(signs.front(), color, rim);
    // The lower level reaches further out. Across a straight border the share falls by 1 a cell,
    // so the rim shows for 0.5 - 0.38 = 0.12 cells once the fill lies over it.
    Fill(field, 0.38f, *look.Rim);
    Fill(field, 0.5f, *look.Fill);
}

// Both colours are set in the result, so callers may dereference them. A look that gives only one
// of them gets the other from the arguments.
MapData::GroundLook GroundPainter::LookOf(char ground, Color fill, Color rim) const {
    const auto found = m_Map.Looks.find(ground);
    MapData::GroundLook look = found == m_Map.Looks.end() ? MapData::GroundLook{} : found->second;
    if (!look.Fill) look.Fill = fill;
    if (!look.Rim) look.Rim = rim;
    return look;
}

void GroundPainter::Paint() {
    PaintGrass();
    const Color earth = *LookOf('_', Earth, {}).Fill;
    // Earth fades into grass instead of having a dark rim: with the default colours, the red parts
    // 46 and 74 meet at 60.
    Cover("_", earth, Lerp(*LookOf(',', Grass, {}).Fill, earth, 0.5f));
    Cover(";", Lerp(earth, Water, 0.5f), Rim);
    Cover("~", Water, Shore);
    // The pavement is laid under the streets as well, and they are painted over it. That leaves no
    // gap between the two, and the rim of the street falls on the pavement.
    Cover(":.|-", Pavement, Rim);
    Cover(".|-", Street, Rim);
    const NativeGrid<GridNode>& grid = m_Map.Grid;
    for (int y = 0; y < grid.Height; ++y)
        for (int x = 0; x < grid.Width; ++x) {
            PaintHouse({x, y});
            PaintTiles({x, y});
            Scatter({x, y});
        }
}

// In soft patches, so that a large lawn isn't one colour.
void GroundPainter::PaintGrass() {
    constexpr int patch = 3;
    const Color grass = *LookOf(',', Grass, {}).Fill;
    const Rect area = m_Map.Grid.GetArea();
    const Float2 corner = area.Min() - Float2{Margin, Margin};
    const Int2 count{(m_Map.Grid.Width + 2 * Margin) / patch, (m_Map.Grid.Height + 2 * Margin) / patch};
    // The tone depends on the corner alone, so patches that share one agree on it and blend.
    // Corners on the outside keep the plain colour and meet the lawn around them without a seam.
    const auto colorAt = [=](int x, int y) {
        const bool isInside = x > 0 && y > 0 && x < count.X && y < count.Y;
        const float tone = isInside ? RandomAt(x * 31, y * 17).Float(0.9f, 1.1f) : 1;
        return Color{grass.X * tone, grass.Y * tone, grass.Z * tone, 1};
    };
    // Also shows where the patches don't reach: 31 cells hold ten patches of three, and the last
    // cell stays plain.
    FillRect(area.Min() - Float2{Beyond, Beyond}, area.Max() + Float2{Beyond, Beyond}, {&grass, 1});
    for (int y = 0; y < count.Y; ++y)
        for (int x = 0; x < count.X; ++x) {
            const Float2 at = corner + Float2{static_cast<float>(x), static_cast<float>(y)} * patch;
            const Color colors[] = {colorAt(x, y), colorAt(x + 1, y), colorAt(x + 1, y + 1), colorAt(x, y + 1)};
            FillRect(at, at + Float2{patch, patch}, colors);
        }
}

// Takes one colour for all, or four in the order of these corners, round from the lowest x and y.
void GroundPainter::FillRect(Float2 min, Float2 max, std::span<const Color> colors) {
    const Float2 corners[] = {min, {max.X, min.Y}, max, {min.X, max.Y}};
    m_Ground.Fill(corners, colors);
}

// The boards of a room and the walls around it, which are seen when the house is open.
void GroundPainter::PaintHouse(Int2 cell) {
    const Float2 min = m_Map.Grid.GetWorldPosition(cell.X, cell.Y).Xy(), max = min + Float2{1, 1};
    const auto fill = [this](Float2 from, Float2 to, Color color) { FillRect(from, to, {&color, 1}); };
    const char sign = m_Map.SignAt(cell);
    const bool isWall = sign == '#' || sign == '+';
    if (!isWall && m_Map.GroundAt(cell) == ' ') {
        fill(min, max, Floor);
        constexpr float joint = 0.05f;
        // Two joints a cell make boards half a cell wide.
        for (const float y : {0.0f, 0.5f}) fill({min.X, min.Y + y}, {max.X, min.Y + y + joint}, Wall);
    } else if (isWall) {
        constexpr float thickness = 0.6f; // a closed house hides it
        // Each room cell nearby is widened by the thickness and cut to this cell. With a room on
        // the right, the wall fills x from 0.4 to 1 and the outer 0.4 stays open. Diagonal
        // neighbours count too, or the corners of a room would have holes.
        for (int x = -1; x <= 1; ++x)
            for (int y = -1; y <= 1; ++y) {
                if (m_Map.SignAt(cell + Int2{x, y}) != ' ') continue;
                const Float2 room = min + Float2{static_cast<float>(x), static_cast<float>(y)};
                fill({std::max(min.X, room.X - thickness), std::max(min.Y, room.Y - thickness)},
                     {std::min(max.X, room.X + 1 + thickness), std::min(max.Y, room.Y + 1 + thickness)}, Wall);
            }
    }
}

void GroundPainter::PaintTiles(Int2 cell) {
    if (m_Map.GroundAt(cell) != '=') return;
    constexpr float joint = 0.04f, half = 0.5f;
    const Float2 min = m_Map.Grid.GetWorldPosition(cell.X, cell.Y).Xy();
    const MapData::GroundLook look = LookOf('=', Tiles, Grout);
    const Color tiles = *look.Fill;
    // Grout goes under the whole cell and shows between the tiles. Each tile leaves its joint on
    // the low sides only, from 0.04 to 0.5 and from 0.54 to 1; the next cell's joint closes the
    // other sides.
    FillRect(min, min + Float2{1, 1}, {&*look.Rim, 1});
    for (const float x : {0.0f, half})
        for (const float y : {0.0f, half}) {
            const Float2 corner = min + Float2{x + joint, y + joint};
            const float tone = x == y ? 1 : 0.94f;
            const Color color{tiles.X * tone, tiles.Y * tone, tiles.Z * tone, 1};
            FillRect(corner, corner + Float2{half - joint, half - joint}, {&color, 1});
        }
}

// A picture that isn't in the atlas is passed over without a word. The size is a factor on the
// sprite's own size in cells.
void GroundPainter::Place(const char* picture, Float2 at, float size, float turn, Color color) {
    static const auto atlas = SpriteAtlas::Load("battle");
    const SpritePtr sprite = atlas ? atlas->GetSprite(picture) : nullptr;
    if (sprite) m_Ground.Place(*sprite, at, sprite->Size / sprite->PixelsPerUnit * size, turn, color);
}

// Pictures as large as a cell cover the ground like tiles, smaller ones lie about.
void GroundPainter::Litter(Int2 cell, const std::vector<std::string>& pictures) {
    static const auto atlas = SpriteAtlas::Load("battle");
    Random random = RandomAt(cell.X, cell.Y);
    // The list must not be empty; Scatter sees to that.
    const std::string& picture = pictures[static_cast<size_t>(random.Int(0, static_cast<int>(pictures.size())))];
    const SpritePtr sprite = atlas ? atlas->GetSprite(picture) : nullptr;
    const Float2 middle = m_Map.Grid.GetCenter(cell);
    // Height alone decides what counts as a tile. Such a picture goes into every cell, a smaller
    // one into about a third of them.
    if (!sprite || sprite->Size.Y >= sprite->PixelsPerUnit) return Place(picture.c_str(), middle);
    if (random.Percent(35))
        Place(picture.c_str(), middle + Float2{random.Float(-0.4f, 0.4f), random.Float(-0.4f, 0.4f)});
}

// What lies about.
void GroundPainter::Scatter(Int2 cell) {
    const auto look = m_Map.Looks.find(m_Map.GroundAt(cell));
    // The map's own litter replaces the built-in pictures for that ground; the two are never
    // mixed.
    if (look != m_Map.Looks.end() && !look->second.Litter.empty()) return Litter(cell, look->second.Litter);
    Random random = RandomAt(cell.X, cell.Y);
    const Float2 middle = m_Map.Grid.GetCenter(cell);
    // At most 0.4 from the middle, so the centre of a picture stays within its cell.
    const Float2 at = middle + Float2{random.Float(-0.4f, 0.4f), random.Float(-0.4f, 0.4f)};
    const auto chance = [&](int percent) { return random.Percent(percent); };
    switch (m_Map.GroundAt(cell)) {
    case ',':
        // The second draw divides the first: 11 percent of cells get tuft2 and 44 percent tuft.
        if (chance(55)) Place(chance(20) ? "ground/tuft2" : "ground/tuft", at);
        return;
    case '~': // without a shore it is the dark behind the walls
        if (look != m_Map.Looks.end() && look->second.Fill == look->second.Rim) return;
        if (chance(12)) Place("ground/wave", at);
        return;
    case '|':
        return Place("ground/line", middle, 0.62f);
    case '-':
        // The same line as for the other direction, turned by a quarter.
        return Place("ground/line", middle, 0.62f, Pi / 2);
    case '.':
        if (chance(7)) return Place(chance(50) ? "ground/crack" : "ground/crack2", at);
        if (chance(2)) Place(chance(50) ? "ground/manhole" : "ground/puddle", at);
        return;
    case ':':
        // Slab and trash are drawn independently, so a cell may have both, with the trash placed
        // after the slab.
        if (chance(40)) Place(chance(15) ? "ground/slab2" : "ground/slab", middle);
        if (chance(4)) Place("ground/trash", at);
        return;
    }
}

// A light is a tinted picture like the others, and its factor is half the radius: 3 gives 1.5.
void GroundPainter::AddLight(Float2 at, float radius, Color color) { Place("ground/light", at, radius / 2, 0, color); }

} // namespace Dusktide
