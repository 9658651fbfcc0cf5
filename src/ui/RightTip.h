#pragma once

#include "ui/UISlot.h"

#include <map>
#include <string>

namespace Dusktide {

// A column at the right edge of the screen, whose places are taken and given back.
class RightTip final : public Component {
public:
    Ref<Object> Prefab; // of a place

    // The slot that the key has. If it has none, one is made of the highest free place.
    template <class T> T* RequireSlot(const std::string& key, const std::function<UISlotBase*(Object&)>& onCreate) {
        const auto found = UiSlotDic.find(key);
        return dynamic_cast<T*>(found != UiSlotDic.end() ? found->second.Get() : OccupySlot(key, onCreate));
    }

private:
    UISlotBase* OccupySlot(const std::string& key, const std::function<UISlotBase*(Object&)>& onCreate);
    void RecycleSlot(UISlotBase& slot);

    std::map<std::string, Ref<UISlotBase>> UiSlotDic;
    std::vector<Ref<Object>> IdleSlots; // the highest first
};
REFLECT_DERIVED(RightTip, Component, Prefab)

} // namespace Dusktide
