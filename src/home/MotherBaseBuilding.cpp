/*
 * Handles a standing building: its plate and upgrade sign, the raising of its level, and the tap
 * that opens its window. Sign and plate are derived from the saved level and the player's
 * currencies and not updated by themselves, so whatever changes either has to call for a refresh.
 */
#include "home/MotherBaseBuilding.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/MessageComponent.h"
#include "home/BuildingCost.h"
#include "home/MotherBaseController.h"
#include "home/windows/BuildingWindow.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "ui/StoryLock.h"
#include "ui/announcements/NewUpgradeEffectDialog.h"

namespace Dusktide {

void MotherBaseBuilding::OnCreate() {
    Game::Message->RegisterUIMessageReceiver(
        "ChangeLanguage", [this] { RefreshUpgradeSign(); }, this);
}

void MotherBaseBuilding::RefreshUpgradeSign() {
    const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(BuildingType);
    const auto& levels = UserData::Instance().MotherBaseBuildingLevelDic;
    const auto level = levels.find(BuildingType);
    // Stays null for a building without config or saved level, which hides the sign.
    const auto* next = config && level != levels.end() ? config->NextStep(level->second) : nullptr;
    UpgradeSign->SetActive(next && !IsInWork && CanAffordAll(next->UpgradeCurrencyCost));
    if (!config) return;
    // A building with a single step shows its bare name, since its level would never change.
    const bool hasLevels = !IsInWork && level != levels.end() && config->UpgradeConfigs.size() > 1;
    Plate->Content = hasLevels ? Format("{0} <color=#FFCF4D>{1}</color>", config->Name, level->second) : config->Name;
}

void MotherBaseBuilding::Upgrade(MotherBaseBuildingType building) {
    const auto& upgrades = ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs;
    // One step can open several effects, each with its own dialog; ids without a config are passed
    // over.
    for (const int id : UserData::Instance().UpgradeBuilding(building)) {
        const auto opened = std::ranges::find(upgrades, id, &UpgradeEffectConfig::Id);
        if (opened != upgrades.end()) Dialog::OpenDialog<NewUpgradeEffectDialog>(&*opened);
    }
    // Saved only after the level is raised, so that the save and the upload contain it.
    PlayerSave::SaveGame();
    PlayerSave::UploadSave();
    // Away from home there is no controller; the buildings then catch up in OnEnable.
    if (MotherBaseController* home = MotherBaseController::Current()) home->RefreshUpgradeSigns();
}

void MotherBaseBuilding::OnTap() {
    if (StoryLock::Holds(StoryLock::Buildings)) return;
    const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(BuildingType);
    if (config) Game::Audio->PlayUISound(config->AudioAsset);
    BuildingWindow::Open(BuildingType);
}

} // namespace Dusktide
