/*
 * Keeps the pier in step with the saved market state: the sign, the ship and the button that
 * offers a film. Enabling the building runs Refresh, and the film dialog runs it again after
 * calling a ship. A refresh of the upgrade sign redraws the sign as well, and a tap gets either
 * the base building's answer or a tip about the next ship.
 */
#include "shops/market/BlackMarketBuilding.h"

#include "framework/audio/AudioComponent.h"
#include "playerdata/UserData.h"
#include "shops/market/BlackMarketRefreshAdDialog.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/RewardVideo.h"
#include "ui/StoryLock.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

namespace {

const BlackMarket& Ship() { return UserData::Instance().UserWorld.BlackMarket; }

bool IsDue() {
    // At 75 the sign and the tip already announce a ship; at 74 they still say there is none.
    constexpr int soon = 75;
    return Ship().NextProbability >= soon;
}

} // namespace

void BlackMarketBuilding::OnCreate() {
    MotherBaseBuilding::OnCreate();
    BlackMarketRewardVideo->Clicked.Add(this, [] { Dialog::OpenDialog<BlackMarketRefreshAdDialog>(); });
}

void BlackMarketBuilding::OnEnable() {
    MotherBaseBuilding::OnEnable();
    Refresh();
}

void BlackMarketBuilding::Refresh() {
    ShowSign();
    // The market window clears IsFirstOpen when it is shown, so no film is offered before the
    // player has been aboard once.
    const bool canCall = AreFilmsShown() && !Ship().IsShow && !Ship().IsFirstOpen && Ship().CanShowAd;
    const DailyReset& today = UserData::Instance().UserWorld.DailyReset;
    HaveShip->SetActive(Ship().IsShow);
    BlackMarketRewardVideo->Owner().SetActive(canCall && today.IsHasCount(PopAdsStyle::BlackMarketRefresh));
    if (Ship().IsShow) Start(BlowHorn());
}

void BlackMarketBuilding::RefreshUpgradeSign() {
    MotherBaseBuilding::RefreshUpgradeSign();
    ShowSign();
}

void BlackMarketBuilding::ShowSign() {
    constexpr Color sale{0.56f, 0.89f, 0.42f, 1}, due{1, 0.81f, 0.3f, 1}, idle{0.79f, 0.7f, 0.58f, 1};
    Sign->Content = Words(Ship().IsShow ? "[BlackMarketBuilding.Sale]"
                          : IsDue()     ? "[BlackMarketBuilding.Off]"
                                        : "[BlackMarketBuilding.Idle]");
    Sign->Color = Ship().IsShow ? sale : IsDue() ? due : idle;
    Sign->Owner().Parent()->SetActive(!IsInWork);
}

Routine BlackMarketBuilding::BlowHorn() {
    const auto isSeen = [] { return !Game::HUD || Game::HUD->Loading->IsOpen(); };
    co_await Until(isSeen);
    Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_ShipHorn);
}

void BlackMarketBuilding::OnTap() {
    // A held story lock goes to the base class even without a ship, so the tip about the ship
    // doesn't appear then.
    if (Ship().IsShow || StoryLock::Holds(StoryLock::Buildings)) return MotherBaseBuilding::OnTap();
    const char* when = IsDue() ? "[BlackMarketBuilding.ShipSoon]" : "[BlackMarketBuilding.NoShip]";
    TipDialog::Show(TipType::Tip, Words(when));
}

} // namespace Dusktide
