/*
 * Shows the picture of the item in Value, which the base class is given first because Refresh
 * reads its Id.
 */
#include "home/items/ItemSlot.h"

#include "tables/ConfigComponent.h"
#include "tables/player/ItemDatabase.h"

namespace Dusktide {

void ItemSlot::Init(const Item& value, const std::any& userData) {
    UIObject::Init(value, userData);
    Refresh();
}

void ItemSlot::Refresh() {
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(Value.Id);
    // An Id the table doesn't know leaves the picture as it was.
    if (item) Icon->Sprite = SpriteAtlas::Find(item->Icon);
}

} // namespace Dusktide
