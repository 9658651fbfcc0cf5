#include "levels/hud/CurrencyDropParticle.h"

#include "playerdata/UserData.h"
#include "ui/hud/CurrencyTipUISlot.h"

namespace Dusktide {

void CurrencyDropParticle::GetCurrency(CurrencyTipUISlot* slot) {
    const double share = std::exchange(CurrencyCount, 0);
    if (share <= 0 || !UserData::HasInstance()) return;
    UserData::Instance().RedeemCurrency(CurrencyType, share, true);
    if (slot && slot->Value) slot->Value->Refresh();
}

// A level that ends takes its coins along, but not from the player.
void CurrencyDropParticle::OnDestroy() {
    GetCurrency(nullptr);
    Component::OnDestroy();
}

} // namespace Dusktide
