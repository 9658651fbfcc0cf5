#include "home/offers/CounterOffer.h"

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "home/offers/MaterialRewardAdDialog.h"
#include "ui/hud/CurrencyUI.h"

namespace Dusktide {

void CounterOffer::OnCreate() {
    Get<Button>()->Clicked.Add(this, [this] { MaterialRewardAdDialog::Open(Get<CurrencyUI>()->Currency); });
}

void CounterOffer::OnUpdate() {
    // Locked, it would be darker than the counters beside it that aren't buttons.
    const bool isOpen =
        CanvasGroup::AllowsInteraction(Owner()) && MaterialRewardAdDialog::CanBeOffered(Get<CurrencyUI>()->Currency);
    Badge->SetActive(isOpen);
    Get<Button>()->SetEnabled(isOpen);
}

} // namespace Dusktide
