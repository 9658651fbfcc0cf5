/*
 * Takes a building site from its first tap to the finished house. The first tap is saved and
 * uncovers the price board; a tap also moves the camera there and opens the dialog, whose button
 * calls back into TryConstruct. That pays, marks the building complete and saves before the eight
 * seconds of hammering begin, so the saved state runs ahead of the scene. OnEnable goes by the
 * saved state alone and puts either the site or the building in place.
 */
#include "home/MotherBaseEmptyBuilding.h"

#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/MessageComponent.h"
#include "framework/utility/Coroutine.h"
#include "home/BuildingCost.h"
#include "home/BulidingDataDialog.h"
#include "home/MotherBaseController.h"
#include "levels/LevelSystem.h"
#include "levels/touch/SpawnQuad.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "ui/StoryLock.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
namespace {

constexpr float FromNear = 17.5f; // how much the camera shows

bool HasSeenSite(MotherBaseBuildingType building) {
    return std::ranges::count(UserData::Instance().EmptyBaseNewTip, building) > 0;
}

} // namespace

const MotherBaseBuildingConfig* MotherBaseEmptyBuilding::Config() const {
    return ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(Building->BuildingType);
}

void MotherBaseEmptyBuilding::OnCreate() {
    Game::Message->RegisterUIMessageReceiver(
        "ChangeLanguage", [this] { UpdateMaterialShow(); }, this);
}

void MotherBaseEmptyBuilding::OnEnable() {
    const bool isBuilt = UserData::Instance().IsBuildingConstructionComplete(Building->BuildingType);
    Building->Owner().SetActive(isBuilt);
    // The site switches itself off once its building stands, so the two aren't left side by side.
    if (isBuilt) return Owner().SetActive(false);
    NewTip->SetActive(!HasSeenSite(Building->BuildingType));
    UpdateMaterialShow();
}

void MotherBaseEmptyBuilding::UpdateMaterialShow() {
    const MotherBaseBuildingConfig* config = Config();
    // The price stays hidden until the site has been tapped once; until then NewTip calls for
    // attention.
    const bool isShown = config && HasSeenSite(Building->BuildingType);
    MaterialsGroup->Parent()->SetActive(isShown);
    if (config) Plate->Content = config->Name;
    if (isShown) DemandItem::ShowAll(*MaterialsGroup, DemandsOf(*config));
}

void MotherBaseEmptyBuilding::OnTap() {
    // m_Offer runs from the camera's move until the dialog is closed, so further taps can't open a
    // second one.
    if (StoryLock::Holds(StoryLock::Buildings) || m_Offer.IsRunning()) return;
    if (!HasSeenSite(Building->BuildingType)) {
        UserData::Instance().EmptyBaseNewTip.push_back(Building->BuildingType);
        PlayerSave::SaveGame(); // else its sign would be back after the next start
    }
    NewTip->SetActive(false);
    UpdateMaterialShow();
    m_Offer = Start(OfferConstruction());
}

Routine MotherBaseEmptyBuilding::OfferConstruction() {
    SpawnQuad& touch = SpawnQuad::Instance();
    DialogHandle dialog;
    {
        // Held while the camera travels and let go at the end of this block, once the dialog is
        // open. The wait for its closing is outside, or the locks would last as long as the
        // dialog.
        const StoryLock lock(StoryLock::Hud | StoryLock::Touch | StoryLock::Buildings);
        touch.MoveVirtualCameraOrthographicSizeTo(FromNear, 0.2f);
        const Tween move = touch.MoveTargetToWithSpeed(Owner().WorldPosition(), 20);
        const auto isThere = [move] { return !move.IsRunning(); };
        co_await Until(isThere);
        const BuildingOffer offer{Building->BuildingType, Bind(this, [this] { TryConstruct(); })};
        dialog = Dialog::OpenDialog<BulidingDataDialog>(offer);
    }
    co_await Closed(dialog);
    // The board disappears when construction begins, so an active one means nothing was built.
    // Otherwise the camera stays near, and UnderConstructionCo widens the view at its end.
    if (Board->IsActive()) touch.MoveVirtualCameraOrthographicSizeTo(LevelSystem::MotherBaseView, 0.3f);
}

bool MotherBaseEmptyBuilding::TryConstruct() {
    UserData& player = UserData::Instance();
    const MotherBaseBuildingConfig* config = Config();
    const MotherBaseBuildingType building = Building->BuildingType;
    // Checked again although the dialog has done so: that was when it opened, and the player's
    // means may have changed since. Up to here nothing is touched, so false leaves everything as
    // it was.
    if (!config || player.IsBuildingConstructionComplete(building) || !CanConstruct(*config)) return false;
    PayAll(config->ConstructionCurrencyCost);
    for (const ItemPara& item : config->ItemRequires) player.UseItem(item.ItemId, 1);
    player.ConstructionComplete(building);
    player.UnannouncedBuildings.push_back(building);
    player.AnalyzeData.EventKey("UnlockBuilding", 1);
    player.AnalyzeData.EventKey("HonorLevel", 5);
    PlayerSave::SaveGame(); // price and goods together
    Utility::Coroutine::Run("LevelEvent", Event::RunEvent(config->OnClickConstructEvents));
    Start(UnderConstructionCo());
    // Other boards show the same stock, and the controller's own handlers listen to currencies
    // only, not to the items used here.
    MotherBaseController::Current()->RefreshMaterialShow();
    return true;
}

// Tops up to the price and no further: with 120 of 150 the player gets 30, with 200 nothing.
// Required items aren't given.
void MotherBaseEmptyBuilding::MaterialsSupplement() {
    const MotherBaseBuildingConfig* config = Config();
    UserData& player = UserData::Instance();
    for (const auto& [type, count] : config ? config->ConstructionCurrencyCost : std::vector<CurrencyReward>()) {
        const double missing = static_cast<double>(count) - player.GetCurrencyValue(type);
        if (missing > 0) player.AddCurrency(type, missing);
    }
}

// Whoever leaves meanwhile finds it finished, and is told then.
Routine MotherBaseEmptyBuilding::UnderConstructionCo() {
    constexpr float seconds = 8;
    constexpr Color unfinished{0.26f, 0.26f, 0.26f, 0.7f};
    {
        const StoryLock lock;
        Game::Audio->PlayUISound(AudioEnum::UISound_HomeHammers);
        Board->SetActive(false);
        // Only the picture goes; the object stays active, as this routine belongs to it.
        Get<Image>()->SetEnabled(false);
        Scaffold->SetActive(true);
        Progress->SetActive(true);
        // Has to be set before the building is activated: its OnEnable refreshes the plate, which
        // would otherwise show a level, since the building already counts as complete.
        Building->IsInWork = true;
        Building->Owner().SetActive(true);
        Building->Get<Image>()->Color = unfinished;
        // The bar starts full and runs empty.
        for (float left = seconds; left > 0; left -= Time::Delta()) {
            Progress->Find<Image>("Fill")->FillAmount = left / seconds;
            // Whole seconds, cut off: 7.9 shows as 0:07, and the last second as 0:00.
            Progress->Find<Text>("Tip")->Content = Format("{0:0}:{1:00}", 0, static_cast<int>(left));
            co_await EndOfFrame();
        }
        Building->Get<Image>()->Color = White;
        Scaffold->SetActive(false);
        Progress->SetActive(false);
        Building->IsInWork = false;
    }
    SpawnQuad::Instance().MoveVirtualCameraOrthographicSizeTo(LevelSystem::MotherBaseView, 0.3f);
    // Comes after IsInWork is cleared, as only then do the level and the upgrade sign appear.
    Building->RefreshUpgradeSign();
}

} // namespace Dusktide
