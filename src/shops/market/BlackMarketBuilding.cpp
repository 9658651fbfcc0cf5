#include "shops/market/BlackMarketBuilding.h"

#include "framework/audio/AudioComponent.h"
#include "playerdata/UserData.h"
#include "shops/market/BlackMarketRefreshAdDialog.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/StoryLock.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

namespace {

const BlackMarket& Ship() { return UserData::Instance().UserWorld.BlackMarket; }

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
    const bool canCall = !Ship().IsShow && !Ship().IsFirstOpen && Ship().CanShowAd;
    const DailyReset& today = UserData::Instance().UserWorld.DailyReset;
    HaveShip->SetActive(Ship().IsShow);
    BlackMarketRewardVideo->Owner().SetActive(canCall && today.IsHasCount(PopAdsStyle::BlackMarketRefresh));
    if (Ship().IsShow) Start(BlowHorn());
}

Routine BlackMarketBuilding::BlowHorn() {
    const auto isSeen = [] { return !Game::HUD || Game::HUD->Loading->IsOpen(); };
    co_await Until(isSeen);
    Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_ShipHorn);
}

void BlackMarketBuilding::OnTap() {
    if (Ship().IsShow || StoryLock::Holds(StoryLock::Buildings)) return MotherBaseBuilding::OnTap();
    constexpr int soon = 75;
    const char* when =
        Ship().NextProbability >= soon ? "[BlackMarketBuilding.ShipSoon]" : "[BlackMarketBuilding.NoShip]";
    TipDialog::Show(TipType::Tip, Words(when));
}

} // namespace Dusktide
