/*
 * Hands out places in a column by key and takes them back when their slot hides. A hidden slot
 * leaves the dictionary and its place joins the idle list, from which the next new key is served
 * before another place is cloned.
 */
#include "ui/RightTip.h"

#include "engine/ui/RectTransform.h"

#include <algorithm>

namespace Dusktide {

UISlotBase* RightTip::OccupySlot(const std::string& key, const std::function<UISlotBase*(Object&)>& onCreate) {
    const bool isNew = IdleSlots.empty();
    Object& place = isNew ? Prefab->Clone(Owner()) : *IdleSlots.front();
    if (isNew)
        place.SetActive(true);
    else
        IdleSlots.erase(IdleSlots.begin());
    UISlotBase* slot = onCreate(place);
    UiSlotDic[key] = slot;
    slot->OnHideCallBack.Add(this, [this, key, slot] {
        UiSlotDic.erase(key);
        RecycleSlot(*slot);
    });
    return slot;
}

void RightTip::RecycleSlot(UISlotBase& slot) {
    IdleSlots.push_back(&slot.Owner());
    // Greatest Y first, because OccupySlot takes the front: places at -200, 0 and -100 become 0,
    // -100, -200.
    std::ranges::stable_sort(IdleSlots, std::greater(),
                             [](const auto& place) { return place->Rectangle->LocalPosition().Y; });
    slot.Destroy(); // at the end of the frame: it still has to hide
}

} // namespace Dusktide
