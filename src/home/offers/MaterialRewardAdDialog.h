#pragma once

#include "tables/player/Currency.h"
#include "ui/OfferDialog.h"
#include "ui/RewardItemSlot.h"

namespace Dusktide {

// Some currency for a film, a few times a day for each. Opened with a CurrencyReward.
class MaterialRewardAdDialog final : public OfferDialog {
public:
    static constexpr CurrencyReward FreeDiamonds{CurrencyType::Diamond, 10}; // for the phone's applications

    Ref<Dusktide::RewardItemSlot> RewardItemSlot;

    static bool CanBeOffered(CurrencyType currency); // now, by a button on some screen
    static void Open(CurrencyType currency);         // with as much of it as there is for a film
    static bool ShowButton(Object& home);            // offers one by chance; false when none is left today

protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(MaterialRewardAdDialog, OfferDialog, RewardItemSlot)

} // namespace Dusktide
