/*
 * Arranges the children of an object in lines, for measuring as well as for placing. Lines picks
 * the children that take part, decides how many stand side by side and sizes each; ContentSize
 * adds the lines up, while Place turns them into anchors and positions. A vertical group is a grid
 * with one column, a horizontal one a single line. A negative room or size means undecided
 * throughout.
 */
#include "engine/ui/LayoutGroup.h"

#include "engine/ui/Layout.h"

namespace Engine {
namespace {

float Column(TextAlign align) { return static_cast<float>(static_cast<int>(align) % 3) / 2; } // 0 left … 1 right
float Row(TextAlign align) { return static_cast<float>(static_cast<int>(align) / 3) / 2; }    // 0 top … 1 bottom

// x to the right and y down from the parent's upper left corner.
void Put(RectTransform& element, Float2 corner, Float2 size) {
    element.AnchorMin = element.AnchorMax = {0, 1};
    element.SizeDelta = size;
    // Converts the corner to the pivot's place, y upwards: corner {10, 20}, size {100, 40} and a
    // centred pivot give {60, -40}.
    element.AnchoredPosition = {corner.X + element.Pivot.X * size.X, -corner.Y - (1 - element.Pivot.Y) * size.Y};
}

} // namespace

void LayoutGroup::OnCreate() {
    Component::OnCreate();
    Owner().GetOrAdd<RectTransform>();
}

void LayoutElement::OnCreate() {
    Component::OnCreate();
    Owner().GetOrAdd<RectTransform>();
}

std::vector<LayoutGroup::Line> LayoutGroup::Lines(Float2 room) const {
    std::vector<RectTransform*> elements;
    for (const auto& child : Owner().Children()) {
        RectTransform* rect = child->Rectangle;
        if (!rect || child->IsGone() || !child->IsActive()) continue;
        if (!rect->Parts.Element || !rect->Parts.Element->Ignore) elements.push_back(rect);
    }
    const int count = static_cast<int>(elements.size());
    if (count == 0) return {};

    const bool grid = Direction == LayoutDirection::Grid;
    int across = Direction == LayoutDirection::Vertical ? 1 : count;
    // With no column count and no known width, a grid stays one line of all its elements.
    // Otherwise the last gap needs no room: 320 wide with cells of 100 and spacing 10 fits 330 /
    // 110 = 3.
    if (grid && Columns > 0)
        across = Columns;
    else if (grid && room.X >= 0)
        across = std::max(1, FloorToInt((room.X + Spacing.X) / (CellSize.X + Spacing.X)));

    const auto share = [](float total, float spacing, int parts) {
        // Three parts of 320 with spacing 10 get 330 / 3 - 10 = 100 each, never less than 0.
        return std::max(0.0f, (total + spacing) / static_cast<float>(parts) - spacing);
    };
    const float width = FillWidth && room.X >= 0 ? share(room.X, Spacing.X, across) : grid ? CellSize.X : -1;
    // The number of lines is rounded up: 7 elements, 3 across, make (7 + 2) / 3 = 3.
    const float height = FillHeight && room.Y >= 0 ? share(room.Y, Spacing.Y, (count + across - 1) / across)
                         : grid                    ? CellSize.Y
                                                   : -1;
    std::vector<Line> lines;
    for (int i = 0; i < count; i++) {
        // Starts one gap below zero, because each element adds a gap before itself, the first
        // included. Total does the same with the lines.
        if (i % across == 0) lines.push_back({.Size = {-Spacing.X, 0}});
        Float2 size = grid ? Float2{width, height} : Layout::PreferredSize(*elements[i], width);
        if (height >= 0) size.Y = height;
        Line& line = lines.back();
        line.Elements.push_back(elements[i]);
        line.Sizes.push_back(size);
        line.Size = {line.Size.X + Spacing.X + size.X, std::max(line.Size.Y, size.Y)};
    }
    return lines;
}

Float2 LayoutGroup::Total(const std::vector<Line>& lines) const {
    Float2 total{0, lines.empty() ? 0 : -Spacing.Y};
    for (const Line& line : lines) total = {std::max(total.X, line.Size.X), total.Y + Spacing.Y + line.Size.Y};
    return total;
}

Float2 LayoutGroup::ContentSize(float width) const {
    const Float2 padding{Padding.X + Padding.Z, Padding.Y + Padding.W};
    // The height is left open, so FillHeight has no effect on measuring.
    return Total(Lines({width < 0 ? -1 : std::max(0.0f, width - padding.X), -1})) + padding;
}

void LayoutGroup::Place(Rect own) const {
    const Float2 room{own.Width - Padding.X - Padding.Z, own.Height - Padding.Y - Padding.W};
    std::vector<Line> lines = Lines(room);
    if (lines.size() == 1) lines[0].Size.Y = room.Y; // a single row aligns in the whole height

    // Free space is split by the alignment: 100 left over in a middle row puts 50 above the lines.
    // Negative free space lets them stick out in the same proportion.
    float y = Padding.W + (room.Y - Total(lines).Y) * Row(Align);
    for (const Line& line : lines) {
        float x = Padding.X + (room.X - line.Size.X) * Column(Align);
        for (std::size_t i = 0; i < line.Elements.size(); i++) {
            const Float2 size = line.Sizes[i];
            // Lower elements of a line are aligned within the height of its tallest.
            Put(*line.Elements[i], {x, y + (line.Size.Y - size.Y) * Row(Align)}, size);
            x += size.X + Spacing.X;
        }
        y += line.Size.Y + Spacing.Y;
    }
}

} // namespace Engine
