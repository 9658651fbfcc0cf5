/*
 * Lets the player spend one upgrade item on a building of his choice. Using the item opens the
 * dialog, Init clones a card for each building that has a next step, and a tapped card leads
 * through Confirm's question to Use, which spends the item and upgrades. Only Use changes the
 * player's data, so leaving before it costs nothing.
 */
#include "home/items/SelectUpgradeBuildingDialog.h"

#include "engine/core/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "home/MotherBaseBuilding.h"
#include "home/items/BuildingUpgradeItemConfig.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"

namespace Dusktide {

void BuildingUpgradeItemConfig::OnUse(const std::any&, const std::function<void()>& onUse) const {
    Dialog::OpenDialog<SelectUpgradeBuildingDialog>({}, [onUse](SelectUpgradeBuildingDialog& dialog) {
        // Tied to the dialog's disposal, which both Return and Use bring about.
        if (onUse) dialog.OnDisposeCallback.Add(nullptr, onUse);
    });
}

void SelectUpgradeBuildingDialog::Init(const std::any&) {
    Owner().Find<Button>("Dialog/Return")->Clicked.Add(this, [this] { Dispose(); });
    Object& cards = *Owner().Find("Dialog/Buildings");
    const Object& pattern = *cards.Find("Card");
    const auto& buildings = *ConfigComponent::Get<MotherBaseBuildingDatabase>();
    for (const auto& [building, level] : UserData::Instance().MotherBaseBuildingLevelDic) {
        const MotherBaseBuildingConfig* config = buildings.Find(building);
        // Skips buildings the table doesn't know and those already at their last level.
        if (!config || !config->NextStep(level)) continue;
        Object& card = pattern.Clone(cards);
        card.SetActive(true);
        card.Find<Image>("Icon")->Sprite = SpriteAtlas::Find(config->Icon);
        card.Find<Text>("Name")->Content = config->Name;
        card.Find<Text>("Level/Text")->Content = std::to_string(level);
        card.Get<Button>()->Clicked.Add(this, [this, type = building] { Confirm(type); });
    }
    // The pattern card is a child of the list too, so a count of 1 means nothing was cloned; with
    // three buildings it is 4.
    Owner().Find("Dialog/None")->SetActive(cards.Children().size() == 1);
}

void SelectUpgradeBuildingDialog::Confirm(MotherBaseBuildingType building) {
    const auto text = [](const char* key) {
        return Words("[SelectUpgradeMotherBaseBuildingProfileItem." + std::string(key) + "]");
    };
    const std::string& name = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(building)->Name;
    TipDialog::Ask(*this, {TipType::Tip,
                           Format(text("EnsureContent"), name),
                           {{text("Confirm"), [this, building] { Use(building); }}, {text("Cancel"), {}}}});
}

void SelectUpgradeBuildingDialog::Use(MotherBaseBuildingType building) {
    UserData& player = UserData::Instance();
    const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(building);
    const bool canGrow = config->NextStep(player.MotherBaseBuildingLevelDic[building]);
    // The order matters: the item isn't touched when there is no next step, and nothing is
    // upgraded unless UseItem succeeds.
    if (canGrow && player.UseItem(Constant::BuildingUpgradeApplyId, 1)) MotherBaseBuilding::Upgrade(building);
    Dispose();
}

} // namespace Dusktide
