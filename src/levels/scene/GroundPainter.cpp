#include "levels/scene/GroundPainter.h"

#include "engine/core/Random.h"
#include "shell/config/Constant.h"

#include <array>

namespace Dusktide {
namespace {

using Constant::Bytes;

constexpr int Fineness = 4; // steps a cell, for the corners
constexpr int Margin = 2;   // cells around the map, for those who see past its edge

constexpr Color Grass = Bytes(45, 66, 62), Earth = Bytes(74, 68, 66), Pavement = Bytes(86, 92, 108),
                Street = Bytes(60, 67, 88), Floor = Bytes(92, 74, 66), Line = Bytes(150, 143, 120, 170);

// The same at every start, as if somebody had drawn it.
Random RandomAt(int x, int y) { return Random(static_cast<uint32_t>(x * 73856093 ^ y * 19349663 ^ 0x5bd1e995)); }

} // namespace

// How much of a kind of ground is near each point: 0 to 1, with soft steps. Its half is the edge.
struct GroundPainter::Field {
    Int2 Size;
    Float2 Origin;
    std::vector<float> Values;

    Field(const MapData& map, std::string_view signs) {
        const NativeGrid<GridNode>& grid = map.Grid;
        Size = Int2{(grid.Width + 2 * Margin) * Fineness + 1, (grid.Height + 2 * Margin) * Fineness + 1};
        Origin = grid.OriginalPos.Xy() - Float2{Margin, Margin};
        Values.resize(static_cast<size_t>(Size.X) * Size.Y);
        const auto isCovered = [&](int x, int y) {
            const Int2 cell{std::clamp(x, 0, grid.Width - 1), std::clamp(y, 0, grid.Height - 1)};
            return signs.find(map.GroundAt(cell)) != std::string_view::npos;
        };
        std::vector<char> covered(static_cast<size_t>(grid.Width + 2 * Margin + 2) * (grid.Height + 2 * Margin + 2));
        const int row = grid.Width + 2 * Margin + 2;
        for (size_t i = 0; i < covered.size(); ++i)
            covered[i] = isCovered(static_cast<int>(i) % row - Margin - 1, static_cast<int>(i) / row - Margin - 1);
        for (int y = 0; y < Size.Y; ++y)
            for (int x = 0; x < Size.X; ++x) At(x, y) = Share(covered, row, x, y);
    }

    float& At(int x, int y) { return Values[static_cast<size_t>(x + y * Size.X)]; }
    float At(int x, int y) const { return Values[static_cast<size_t>(x + y * Size.X)]; }
    Float2 PlaceOf(int x, int y) const {
        return Origin + Float2{static_cast<float>(x), static_cast<float>(y)} / Fineness;
    }

    // The part of the cell-sized square around a point that is covered.
    static float Share(const std::vector<char>& covered, int row, int x, int y) {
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
            // A row of squares that are covered all over is one long piece.
            int end = x;
            while (end + 1 < field.Size.X && std::min({field.At(end, y), field.At(end + 1, y), field.At(end, y + 1),
                                                       field.At(end + 1, y + 1)}) > level)
                ++end;
            if (end > x) {
                const Float2 piece[] = {field.PlaceOf(x, y), field.PlaceOf(end, y), field.PlaceOf(end, y + 1),
                                        field.PlaceOf(x, y + 1)};
                m_Ground.Fill(piece, {&color, 1});
                x = end - 1;
                continue;
            }
            std::vector<Float2> piece;
            for (size_t i = 0; i < 4; ++i) {
                const Int2 a = corners[i], b = corners[(i + 1) % 4];
                const float at = field.At(x + a.X, y + a.Y) - level, next = field.At(x + b.X, y + b.Y) - level;
                const Float2 from = field.PlaceOf(x + a.X, y + a.Y), to = field.PlaceOf(x + b.X, y + b.Y);
                if (at > 0) piece.push_back(from);
                if ((at > 0) != (next > 0)) piece.push_back(Lerp(from, to, at / (at - next)));
            }
            if (piece.size() >= 3) m_Ground.Fill(piece, {&color, 1});
        }
}

void GroundPainter::Cover(std::string_view signs, Color color, Color rim) {
    const Field field(m_Map, signs);
    Fill(field, 0.38f, rim);
    Fill(field, 0.5f, color);
}

void GroundPainter::Paint() {
    const Rect area = m_Map.Grid.GetArea();
    const Float2 min = area.Min() - Float2{Margin, Margin}, max = area.Max() + Float2{Margin, Margin};
    const Float2 everything[] = {min, {max.X, min.Y}, max, {min.X, max.Y}};
    m_Ground.Fill(everything, {&Grass, 1});
    Cover("_", Earth, Lerp(Grass, Earth, 0.5f));
    Cover(":.|-", Pavement, Bytes(36, 42, 56));
    Cover(".|-", Street, Bytes(38, 43, 60));
    Cover(" ", Floor, Bytes(40, 34, 42));
    Scatter();
}

void GroundPainter::Place(const char* picture, Float2 at, float size, Color color, float turn) {
    static const auto atlas = SpriteAtlas::Load("battle");
    const SpritePtr sprite = atlas ? atlas->GetSprite(picture) : nullptr;
    if (sprite) m_Ground.Place(*sprite, at, sprite->Size / sprite->PixelsPerUnit * size, turn, color);
}

void GroundPainter::Scatter() {
    const NativeGrid<GridNode>& grid = m_Map.Grid;
    for (int y = 0; y < grid.Height; ++y)
        for (int x = 0; x < grid.Width; ++x) {
            Random random = RandomAt(x, y);
            const Float2 middle = grid.GetCenter({x, y}),
                         at = middle + Float2{random.Float(-0.4f, 0.4f), random.Float(-0.4f, 0.4f)};
            const auto chance = [&](int percent) { return random.Percent(percent); };
            switch (m_Map.GroundAt({x, y})) {
            case ',':
                if (chance(55)) Place(chance(20) ? "ground/tuft2" : "ground/tuft", at);
                break;
            case '|':
                Place("ground/line", middle, 0.62f);
                break;
            case '-':
                Place("ground/line", middle, 0.62f, White, Pi / 2);
                break;
            case '.':
                if (chance(7))
                    Place(chance(50) ? "ground/crack" : "ground/crack2", at);
                else if (chance(1))
                    Place("ground/manhole", at);
                else if (chance(1))
                    Place("ground/puddle", at);
                break;
            case ':':
                if (chance(40)) Place(chance(15) ? "ground/slab2" : "ground/slab", middle);
                if (chance(4)) Place("ground/trash", at);
                break;
            }
        }
}

void GroundPainter::AddLight(Float2 at, float radius) { Place("ground/light", at, radius / 2); }

} // namespace Dusktide
