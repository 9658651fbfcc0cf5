/*
 * Puts the player's unused items on shelves of four and hands these to a scrolling list. The
 * window's refresh travels as OnUse from the list's context through cell and slot into the detail
 * dialog, so using an item there builds the shelves again.
 */
#include "home/windows/WareHouseBuildingWindow.h"

#include "engine/core/Format.h"
#include "home/items/ItemDetailDialog.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

constexpr const char* ShelvesKey = "[WareHouseBuildingWindow.84c14b02c59854ec5cccc48588b06930]";

void WarehouseItemSlot::OnCreate() {
    ItemSlot::OnCreate();
    DetailBtn->Clicked.Add(this, [this] {
        // The dialog gets its own copy of OnUse, so it doesn't depend on what the slot holds
        // later.
        Dialog::OpenDialog<ItemDetailDialog>(Value,
                                             [onUse = OnUse](ItemDetailDialog& dialog) { dialog.OnUse = onUse; });
    });
}

void WarehouseItemSlot::Refresh() {
    ItemSlot::Refresh();
    Count->Content = std::to_string(Value.Count);
}

void WarehouseCell::UpdateContent(const WarehouseShelf& shelf) {
    for (size_t i = 0; i < ItemSlots.size(); ++i) {
        // The last shelf may be short: with 3 items the fourth slot is hidden and keeps its old
        // content.
        ItemSlots[i]->Owner().SetActive(i < shelf.Items.size());
        if (i >= shelf.Items.size()) continue;
        ItemSlots[i]->Init(shelf.Items[i]);
        ItemSlots[i]->OnUse = Context->OnUse;
    }
}

void WareHouseBuildingWindow::OnHide(const std::any& userData) {
    Dialog::Leave<ItemDetailDialog>();
    BuildingWindow::OnHide(userData);
}

void WareHouseBuildingWindow::Refresh() {
    BuildingWindow::Refresh();
    std::vector<WarehouseShelf> shelves;
    int count = 0;
    for (const auto& item : UserData::Instance().Item) {
        if (!item || item->IsUsed()) continue;
        // Used items are skipped before they count, so they leave no gaps. Counts 0, 4 and 8 begin
        // a shelf: 9 items make 4, 4 and 1.
        if (count++ % WarehouseShelf::Size == 0) shelves.emplace_back();
        shelves.back().Items.push_back(*item);
    }
    Count->Content = Format(Words(ShelvesKey), count);
    Empty->SetActive(count == 0);
    // Set before UpdateData, because cells copy it from the context as they are filled.
    WarehouseScrollView->Context.OnUse = Bind(this, [this] { Refresh(); });
    WarehouseScrollView->UpdateData(std::move(shelves));
}

} // namespace Dusktide
