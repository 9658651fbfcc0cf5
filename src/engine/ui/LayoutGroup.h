#pragma once

#include "engine/draw/Font.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

enum class LayoutDirection { Vertical, Horizontal, Grid };
ENUM_NAMES(LayoutDirection, Vertical, Horizontal, Grid)

// Places the active children of its object, in their order. Children keep their size unless a LayoutElement or their
// Fit says otherwise.
class LayoutGroup : public Component {
public:
    LayoutDirection Direction = LayoutDirection::Vertical;
    Float2 Spacing;
    Float4 Padding; // left, bottom, right, top
    TextAlign Align = TextAlign::TopLeft;
    bool FillWidth = false, FillHeight = false; // children share all the room there is

    Float2 CellSize{100, 100}; // of grids
    int Columns = 0;           // 0: as many as fit

    Float2 ContentSize(float width = -1) const; // padding included

protected:
    void OnCreate() override;

private:
    friend struct Layout;
    struct Line {
        std::vector<RectTransform*> Elements;
        std::vector<Float2> Sizes;
        Float2 Size;
    };
    std::vector<Line> Lines(Float2 room) const; // -1: no limit
    Float2 Total(const std::vector<Line>& lines) const;
    void Place(Rect own) const;
};
REFLECT_DERIVED(LayoutGroup, Component, Direction, Spacing, Padding, Align, FillWidth, FillHeight, CellSize, Columns)

// What an element asks of the layout group above it. -1: no say.
class LayoutElement : public Component {
public:
    Float2 MinSize{-1, -1};
    Float2 PreferredSize{-1, -1};
    bool Ignore = false; // stays where its anchors put it

protected:
    void OnCreate() override;
};
REFLECT_DERIVED(LayoutElement, Component, MinSize, PreferredSize, Ignore)

} // namespace Engine
