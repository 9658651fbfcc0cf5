/*
 * Offers a gift once and hands it out. Offer opens the dialog only in a domestic channel, with the
 * Blood building complete and the flag ClaimReservationReward unset. Claim sets that flag, gives
 * the rewards, saves, shows them in a ProductRewardDialog and closes.
 */
#include "shops/ReservationRewardDialog.h"

#include "engine/ui/Button.h"
#include "framework/audio/AudioComponent.h"
#include "framework/build/ChannelSetting.h"
#include "playerdata/save/PlayerSave.h"
#include "shops/Offer.h"
#include "shops/ProductRewardDialog.h"
#include "tables/Game.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
DialogHandle ReservationRewardDialog::Offer() {
    const UserData& player = UserData::Instance();
    const bool hasHome = player.IsBuildingConstructionComplete(MotherBaseBuildingType::Blood);
    if (KorvaneBuild::Runtime::ChannelSetting::Instance().Config.IsDomestic() && hasHome &&
        !player.ClaimReservationReward)
        return OpenDialog<ReservationRewardDialog>();
    // An empty handle means that nothing was opened.
    return {};
}

void ReservationRewardDialog::Init(const std::any&) {
    Owner().Find<Button>("Dialog/Claim")->Clicked.Add(this, [this] { Claim(); });
}

void ReservationRewardDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
}

void ReservationRewardDialog::Claim() {
    // Reads and sets the flag in one step, so a second tap gives nothing. The save below stores it
    // along with the gifts.
    if (std::exchange(UserData::Instance().ClaimReservationReward, true)) return;
    constexpr int suture = 10017;
    Give({GoalReward::GetGoalReward(CurrencyType::Money, 666),
          GoalReward::GetGoalReward(CurrencyType::BiologicalMaterial, 150),
          GoalReward::GetGoalReward(CurrencyType::BuildingMaterial, 150),
          GoalReward::GetGoalReward(CurrencyType::Stardust, 5),
          {GoalRewardType::UnlockZombie, suture}});
    PlayerSave::SaveGame();
    ProductRewardDialog::ProductList gifts;
    // Pictures and texts come from the dialog's own layout, not from the rewards above; whoever
    // changes one must change the other.
    for (const Ref<Image>& image : Images) gifts.push_back({image->Sprite, image->Owner().Find<Text>("Text")->Content});
    OpenDialog<ProductRewardDialog>(std::move(gifts));
    Dispose();
}

} // namespace Dusktide
