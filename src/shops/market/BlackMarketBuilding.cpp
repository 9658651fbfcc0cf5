#include "shops/market/BlackMarketBuilding.h"

#include "framework/audio/AudioComponent.h"
#include "framework/localization/LocalizationComponent.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "ui/StoryLock.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using KorvaneGame::Game;

namespace {

const BlackMarket& Ship() { return UserData::Instance().UserWorld.BlackMarket; }

} // namespace

void BlackMarketBuilding::OnCreate() {
    MotherBaseBuilding::OnCreate();
    BlackMarketRewardVideo->Owner().SetActive(false);
}

void BlackMarketBuilding::OnEnable() {
    MotherBaseBuilding::OnEnable();
    Refresh();
    if (Ship().IsShow) Start(BlowHorn());
}

void BlackMarketBuilding::Refresh() { HaveShip->SetActive(Ship().IsShow); }

Routine BlackMarketBuilding::BlowHorn() {
    const auto isSeen = [] { return !Game::HUD || Game::HUD->Loading->IsOpen(); };
    co_await Until(isSeen);
    Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_ShipHorn);
}

void BlackMarketBuilding::OnTap() {
    if (Ship().IsShow || StoryLock::Holds(StoryLock::Buildings)) return MotherBaseBuilding::OnTap();
    TipDialog::Show(TipType::Tip, Game::Localization->GetScriptString("[BlackMarketBuilding.NoShip]"));
}

} // namespace Dusktide
