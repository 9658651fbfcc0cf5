#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "playerdata/phone/PictorialBook.h"

namespace Dusktide {

using namespace Engine;

// The collection book. Pages show themselves when half of them is known; until then their entries stand at the end.
class PictorialBookPanel final : public Component {
public:
    Ref<Button> Return;
    Ref<Text> Progress;
    std::vector<Ref<Toggle>> Tabs; // weapons, people, places
    Ref<Dusktide::ScrollRect> ScrollRect;
    Ref<Object> Page, Item, PlaceItem, Singles, Nothing; // prefabs; Nothing: what an empty tab says

    void UpdateData();

protected:
    void OnCreate() override;

private:
    PictorialBookType CurrentType() const;
    void RefreshNavTip();
    void AddItem(Object& place, const std::shared_ptr<PictorialBookBasicItem>& entry) const;
};
REFLECT_DERIVED(PictorialBookPanel, Component, Return, Progress, Tabs, ScrollRect, Page, Item, PlaceItem, Singles,
                Nothing)

} // namespace Dusktide
