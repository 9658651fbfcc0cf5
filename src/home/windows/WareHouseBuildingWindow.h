#pragma once

#include "engine/ui/VirtualList.h"
#include "home/items/ItemSlot.h"
#include "home/windows/BuildingWindow.h"

namespace Dusktide {

// Four of the player's things, side by side.
struct WarehouseShelf {
    static constexpr size_t Size = 4;
    std::vector<Item> Items;
};
struct WarehouseContext {
    std::function<void()> OnUse; // something has been used
};

// A thing with its number. A tap tells all about it.
class WarehouseItemSlot final : public ItemSlot {
public:
    Ref<Text> Count;
    std::function<void()> OnUse;

protected:
    void OnCreate() override;
    void Refresh() override;
};
REFLECT_DERIVED(WarehouseItemSlot, ItemSlot, Count)

class WarehouseCell final : public ListCell<WarehouseShelf, WarehouseContext> {
public:
    std::vector<Ref<WarehouseItemSlot>> ItemSlots;

    void UpdateContent(const WarehouseShelf& shelf) override;
};
REFLECT_DERIVED(WarehouseCell, Component, ItemSlots)

class WarehouseScrollView final : public ListOf<WarehouseShelf, WarehouseContext> {};
REFLECT_DERIVED(WarehouseScrollView, VirtualList)

// All that the player owns and can touch.
class WareHouseBuildingWindow final : public BuildingWindow {
public:
    Ref<Dusktide::WarehouseScrollView> WarehouseScrollView;
    Ref<Text> Count;
    Ref<Object> Empty;

protected:
    void OnHide(const std::any& userData) override;
    void Refresh() override;
};
REFLECT_DERIVED(WareHouseBuildingWindow, BuildingWindow, WarehouseScrollView, Count, Empty)

} // namespace Dusktide
