#pragma once

#include "ui/Dialog.h"

namespace Dusktide {

// Everything about an item, which is the dialog's data. What can be used at home has a button for it.
class ItemDetailDialog final : public Dialog {
public:
    std::function<void()> OnUse; // set by the opener: the item has been used

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;
};
REFLECT_DERIVED(ItemDetailDialog, Dialog)

} // namespace Dusktide
