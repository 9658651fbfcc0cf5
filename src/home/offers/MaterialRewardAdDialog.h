#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tables/player/Currency.h"
#include "ui/OfferDialog.h"
#include "ui/RewardItemSlot.h"

namespace Dusktide {

// Some currency for a film, a few times a day for each. Opened with a CurrencyReward.
class MaterialRewardAdDialog final : public OfferDialog {
public:
    static constexpr CurrencyReward FreeDiamonds{CurrencyType::Diamond, 10}; // for the phone's applications

    Ref<Text> RewardText, Times;
    Ref<Dusktide::RewardItemSlot> RewardItemSlot;

    static bool ShowButton(Object& home); // offers one by chance; false when none is left today

protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(MaterialRewardAdDialog, OfferDialog, RewardText, Times, RewardItemSlot)

} // namespace Dusktide
