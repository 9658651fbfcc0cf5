/*
 * Shows a long list with a few cell objects that are reused as the content scrolls. Positions are
 * lengths hidden before the view, which Hidden measures and HideTo sets, for both directions
 * alike. After each move ShowCells picks the indices in view and hands cells that have left to
 * those that came in. A running slide is a tween on this object, so whatever else takes over the
 * position kills it first.
 */
#include "engine/ui/VirtualList.h"

#include "engine/scene/Tween.h"

#include <algorithm>

namespace Engine {

void VirtualList::OnCreate() {
    ScrollRect::OnCreate();
    const RectTransform* content = Content();
    m_Template = content ? content->Owner().Find("Cell") : nullptr;
    if (m_Template) m_Template->SetActive(false);
    ReLayout();
}

float VirtualList::ViewLength() const {
    const Float2 size = Viewport()->Size();
    return Horizontal ? size.X : size.Y;
}

float VirtualList::Hidden() const {
    const Rect view = Viewport()->LocalRect(), content = ContentRect();
    // Y points up, so the vertical case compares upper edges: content up to 350 in a view up to
    // 150 hides 200.
    return Horizontal ? view.X - content.X : content.Max().Y - view.Max().Y;
}

void VirtualList::HideTo(float length) {
    const float by = length - Hidden();
    // Hiding more moves the content left or, in a vertical list, up, hence the opposite signs.
    MoveContent({-by, by});
}

float VirtualList::CurrentPosition() const { return Hidden() / Step(); }

void VirtualList::ReLayout() {
    RectTransform* content = Content();
    if (!content) return;
    // No spacing follows the last cell: 10 cells of 100 with spacing 10 take 1090. An empty list
    // would come out negative without the limit.
    Float2 size = content->Size();
    (Horizontal ? size.X : size.Y) = std::max(0.0f, static_cast<float>(m_Count) * Step() - Spacing);
    content->SetSize(size);
    // An index of -1 makes ShowCells fill the cell again, even where the same item stays in view.
    for (Cell& cell : m_Cells) cell.Index = -1;
    ShowCells();
}

void VirtualList::SetCount(int count) {
    m_Count = std::max(count, 0);
    ReLayout();
    // A shorter list may leave the view past its end. The cells chosen in ReLayout no longer fit
    // after this move, so they are chosen again.
    if (!IsDragging()) MoveContent(Correction());
    ShowCells();
}

void VirtualList::JumpTo(int index) {
    KillTweens(this);
    Stop();
    HideTo(static_cast<float>(index) * Step());
    MoveContent(Correction());
    ShowCells();
}

void VirtualList::SlideTo(int index, float seconds) {
    KillTweens(this);
    Stop();
    // The furthest the list may go: 10 cells of 100 without spacing in a view of 250 give 750. The
    // goal is limited to it, so a slide ends within the content.
    const float last = std::max(0.0f, static_cast<float>(m_Count) * Step() - Spacing - ViewLength());
    const float goal = std::min(std::max(static_cast<float>(index) * Step(), 0.0f), last);
    TweenValue(this, Hidden(), goal, seconds, [this](float length) { HideTo(length); }).SetClock(TweenClock::Real);
}

void VirtualList::OnBeginDrag(PointerEvent& event) {
    KillTweens(this);
    ScrollRect::OnBeginDrag(event);
}

void VirtualList::OnEndDrag(PointerEvent& event) {
    ScrollRect::OnEndDrag(event);
    if (!Snap) return;
    const float speed = Horizontal ? -Velocity().X : Velocity().Y; // a flick turns one page
    // With a step of 100, position 2.1 and speed 500, the flick would add 1, is limited to 0.6 and
    // gives 2.7, so cell 3; without speed it returns to 2.
    SlideTo(static_cast<int>(std::round(CurrentPosition() + std::clamp(speed * 0.2f / Step(), -0.6f, 0.6f))));
}

void VirtualList::OnWheel(float notches) {
    if (!Snap) return ScrollRect::OnWheel(notches);
    if (notches != 0) SlideTo(static_cast<int>(std::round(CurrentPosition())) + (notches < 0 ? 1 : -1));
}

void VirtualList::OnLateUpdate() {
    // The base goes first, so that the cells are chosen for the place the content has in this
    // frame.
    ScrollRect::OnLateUpdate();
    ShowCells();
}

void VirtualList::Put(Object& cell, int index) const {
    RectTransform& rect = *cell.Rectangle;
    const float from = static_cast<float>(index) * Step();
    if (Horizontal) {
        rect.AnchorMin.X = rect.AnchorMax.X = 0;
        rect.SizeDelta.X = CellSize;
        // The position is that of the pivot: index 2 with step 110, size 100 and pivot 0.5 lies at
        // 270.
        rect.AnchoredPosition.X = from + rect.Pivot.X * CellSize;
    } else {
        rect.AnchorMin.Y = rect.AnchorMax.Y = 1;
        rect.SizeDelta.Y = CellSize;
        rect.AnchoredPosition.Y = -from - (1 - rect.Pivot.Y) * CellSize;
    }
}

void VirtualList::ShowCells() {
    const RectTransform* content = Content();
    if (!m_Template || !content) return;
    const float hidden = Hidden(), view = ViewLength();
    // With a step of 100, 250 hidden and a view of 300, first is 2 and end is 6. Content pulled
    // past its start hides less than 0, which the limit catches.
    const int first = std::max(0, FloorToInt(hidden / Step()));
    const int end = std::min(m_Count, FloorToInt((hidden + view) / Step()) + 1);

    std::vector<int> missing;
    for (int index = first; index < end; index++)
        if (std::none_of(m_Cells.begin(), m_Cells.end(), [=](const Cell& cell) { return cell.Index == index; }))
            missing.push_back(index);
    const auto fill = [&](Cell& cell) {
        cell.Index = missing.back();
        missing.pop_back();
        cell.Owner->SetActive(true);
        Put(*cell.Owner, cell.Index);
        FillCell(*cell.Owner, cell.Index);
    };
    // Cells still in view are left alone, so their items aren't filled again while scrolling.
    for (Cell& cell : m_Cells) {
        if (cell.Index >= first && cell.Index < end) continue;
        if (!missing.empty())
            fill(cell);
        else {
            cell.Index = -1;
            cell.Owner->SetActive(false);
        }
    }
    // Only when no cell is left to reuse is one cloned; it is initialized once, before its first
    // filling.
    while (!missing.empty()) {
        Cell cell{&m_Template->Clone(content->Owner())};
        cell.Owner->SetActive(true);
        InitializeCell(*cell.Owner);
        fill(cell);
        m_Cells.push_back(cell);
    }

    for (const Cell& cell : m_Cells) {
        if (cell.Index < 0) continue;
        const float start = static_cast<float>(cell.Index) * Step() - hidden;
        // With a view of 300 and cells of 100, a start of 300 gives 0, 100 gives 0.5 and -100
        // gives 1.
        MoveCell(*cell.Owner, 1 - (start + CellSize) / (view + CellSize));
    }
}

} // namespace Engine
