#pragma once

#include "engine/core/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "tables/player/Currency.h"
#include "ui/Dialog.h"
#include "ui/RewardItemSlot.h"

namespace Dusktide {

// What the horde has gathered while the player was away: once for coming back, and once more for a film. Opened with
// the time that counts.
class OfflineRewardAdDialog final : public Dialog {
public:
    Ref<Text> OfflineTime;
    std::vector<Ref<RewardItemSlot>> RewardSlots;
    Ref<Button> Claim, DoubleClaim;

    static void ComeBack(); // the player does; saves move the time on from here
    // Once for each time, when it is known what time it is. An empty handle when there is nothing to give.
    static DialogHandle Offer();
    static DialogHandle Offer(DateTime lastSaveTime, DateTime now);
    static std::vector<CurrencyReward> IncomeOf(TimeSpan away);

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    void Give();

    static inline DialogHandle s_Opened;
    std::vector<CurrencyReward> m_Rewards;
    bool HasClick = false;
};
REFLECT_DERIVED(OfflineRewardAdDialog, Dialog, OfflineTime, RewardSlots, Claim, DoubleClaim)

} // namespace Dusktide
