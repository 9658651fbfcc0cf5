#pragma once

#include "ui/UISlot.h"
#include "ui/hud/CurrencyTip.h"

namespace Dusktide {

// Slides a counter in at the edge of the screen, and out again when nothing more is on its way to it.
class CurrencyTipUISlot final : public UISlot<CurrencyTip> {
public:
    std::vector<Ref<Object>> Dependence; // keep it open
    float HideTime = 5;                  // seconds

    void AddDependence(Object& object) { Dependence.push_back(&object); }

protected:
    void OnShow() override;
    void OnHide() override;
    void OnUpdate() override;
};
REFLECT_DERIVED(CurrencyTipUISlot, UISlotBase)

} // namespace Dusktide
