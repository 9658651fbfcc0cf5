#pragma once

#include "engine/ui/ScrollRect.h"

#include <variant>

namespace Engine {

// A scroll view over any number of items that makes only as many cells as can be seen. The content's child "Cell" is
// the template.
class VirtualList : public ScrollRect {
public:
    float CellSize = 100; // along the list
    float Spacing = 0;
    bool Snap = false; // comes to rest on a whole cell, as pages do

    int Count() const { return m_Count; }
    void JumpTo(int index);
    void SlideTo(int index, float seconds = 0.3f);
    float CurrentPosition() const; // in cells; whole when one lies at the start
    void ReLayout();               // after cell size, spacing or items changed

protected:
    void SetCount(int count); // and fills all cells anew
    virtual void InitializeCell(Object& cell) = 0;
    virtual void FillCell(Object& cell, int index) = 0;
    virtual void MoveCell(Object&, float) {} // 0 where cells come in at the end, 0.5 in the middle, 1 where they leave

    void OnCreate() override;
    void OnLateUpdate() override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(float notches) override;

private:
    struct Cell {
        Ref<Object> Owner;
        int Index = -1;
    };
    float Step() const { return std::max(CellSize + Spacing, 1.0f); }
    float ViewLength() const;
    float Hidden() const; // how much of the content lies before the view
    void HideTo(float length);
    void Put(Object& cell, int index) const;
    void ShowCells();
    int m_Count = 0;
    Ref<Object> m_Template;
    std::vector<Cell> m_Cells;
};
REFLECT_DERIVED(VirtualList, ScrollRect, CellSize, Spacing, Snap)

// What a cell's template carries.
template <class Item, class Shared = std::monostate> class ListCell : public Component {
public:
    Shared* Context = nullptr; // of the whole list
    int Index = -1;

    virtual void Initialize() {}
    virtual void UpdateContent(const Item& item) = 0;
    virtual void UpdatePosition(float) {}
};

// A list of a certain item: `class LogScrollView : public ListOf<LogItem, LogContext> {};`
template <class Item, class Shared = std::monostate> class ListOf : public VirtualList {
public:
    Shared Context;
    std::vector<Item> Items;

    void UpdateData(std::vector<Item> items) {
        Items = std::move(items);
        SetCount(static_cast<int>(Items.size()));
    }

protected:
    using Cell = ListCell<Item, Shared>;
    void InitializeCell(Object& object) override {
        Cell* cell = object.Get<Cell>();
        if (!cell) return;
        cell->Context = &Context;
        cell->Initialize();
    }
    void FillCell(Object& object, int index) override {
        Cell* cell = object.Get<Cell>();
        if (!cell) return;
        cell->Index = index;
        cell->UpdateContent(Items[index]);
    }
    void MoveCell(Object& object, float position) override {
        if (Cell* cell = object.Get<Cell>()) cell->UpdatePosition(position);
    }
};

} // namespace Engine
