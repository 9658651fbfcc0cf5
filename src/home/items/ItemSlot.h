/*
 * A picture slot for one item, with a detail button beside it.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "playerdata/Item.h"
#include "ui/UIObject.h"

namespace Dusktide {

// One of the player's things, as a picture.
class ItemSlot : public UIObject<Item> {
public:
    Ref<Image> Icon;
    Ref<Button> DetailBtn;

    void Init(const Item& value, const std::any& userData = {}) override;
    // Goes through the virtual Init, so a slot that is reused runs a derived class's override too.
    void UpdateData(const Item& value, const std::any& userData = {}) override { Init(value, userData); }

protected:
    virtual void Refresh();
};
REFLECT_DERIVED(ItemSlot, UIObjectBase, Icon, DetailBtn)

} // namespace Dusktide
