/*
 * Offers to call a ship for a film and shows how many calls are left today. Init hands the base
 * dialog the deed that spends one, brings the ship and tells the pier.
 */
#include "shops/market/BlackMarketRefreshAdDialog.h"

#include "home/MotherBaseController.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "shops/market/BlackMarketBuilding.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

void BlackMarketRefreshAdDialog::Init(const std::any&) {
    constexpr int video = 2;
    RewardText->Content = Words("[BlackMarketRefreshAdDialog.Content]");
    ShowTimes(UserData::Instance().UserWorld.DailyReset.GetBlackMarketRemainingTime());
    SetOffer(video, [] {
        UserWorld& world = UserData::Instance().UserWorld;
        world.DailyReset.CostBlackMarketCount();
        // Must be set before HandleBlackMarket runs, and the save follows both, so it holds the
        // spent call together with its result.
        world.BlackMarket.NextProbability = 100;
        world.BlackMarket.HandleBlackMarket();
        PlayerSave::SaveGame();
        const MotherBaseController* home = MotherBaseController::Current();
        // Without a pier in the scene the result is still saved; the pier reads it when it is next
        // enabled.
        if (auto* pier = home ? home->Owner().GetInChildren<BlackMarketBuilding>() : nullptr) pier->Refresh();
    });
}

// Another finger may have left for the map meanwhile.
void BlackMarketRefreshAdDialog::OnUpdate() {
    if (!MotherBaseController::Current()) Dispose();
}

} // namespace Dusktide
