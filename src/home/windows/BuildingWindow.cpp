/*
 * Shows a building of the base with the price of its next level and the upgrades that its levels
 * open, and sells that level. Open and Close find the window's class by the building's name.
 * OnShow stores the building in m_Building, which the other methods read, and then calls Refresh,
 * which redraws everything from the tables and the player's levels. Refresh is also the answer to
 * a new language, a bought level and a bought upgrade, while OnUpdate renews the price alone.
 */
#include "home/windows/BuildingWindow.h"

#include "engine/core/Format.h"
#include "engine/ui/ScrollRect.h"
#include "framework/audio/AudioComponent.h"
#include "framework/debug/Log.h"
#include "home/BuildingCost.h"
#include "home/MotherBaseBuilding.h"
#include "home/windows/UpgradeItem.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"

namespace Dusktide {

using KorvaneFramework::Log;
using KorvaneFramework::Runtime::AudioEnum;
namespace {

// The button carries one of the first two texts. The third is for the tip that answers a tap
// without enough money.
constexpr const char* UpgradeKey = "[BuildingWindow.cb9ddd2376e6713fa7fe32c1376713d2]";
constexpr const char* NotEnoughYetKey = "[BuildingWindow.f001143c7f351d5c20e6d2784983e47d]";
constexpr const char* CannotUpgradeKey = "[BuildingWindow.9915fcfe9df6a154686600a1318af3bf]";

// Null when the table has no such id. RefreshUpgradeItem then leaves the row out.
const UpgradeEffectConfig* FindUpgrade(int id) {
    const auto& upgrades = ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs;
    const auto found = std::ranges::find(upgrades, id, &UpgradeEffectConfig::Id);
    return found == upgrades.end() ? nullptr : &*found;
}

// The name of the enum value is the first part of the class name: Blood leads to
// BloodBuildingWindow. A new building therefore needs a class that is named to match, or it is
// logged here and doesn't open.
const Type* WindowOf(MotherBaseBuildingType building) {
    const std::string name = std::string(EnumName(building)) + "BuildingWindow";
    const Type* type = FindType(name);
    if (!type) Log::Error("The building has no window of the class {0}.", name);
    return type;
}

} // namespace

AssetHandle BuildingWindow::Open(MotherBaseBuildingType building) {
    const Type* type = WindowOf(building);
    return type ? Windows::Open(*type, building) : AssetHandle();
}

void BuildingWindow::Close(MotherBaseBuildingType building) {
    const Type* type = WindowOf(building);
    // A window that isn't active is left alone, so closing one that was never opened does nothing.
    if (Windows* window = type ? FindActive(*type) : nullptr) window->Hide();
}

void BuildingWindow::OnInit() {
    Owner().Find<Button>("ExitButton")->Clicked.Add(this, [this] { Hide(); });
    Owner().Find<Button>("Upgrade/Button")->Clicked.Add(this, [this] { LevelUp(); });
    // Refresh is virtual, so a window derived from this one renews its own texts too.
    RegisterUIMessageReceiver("ChangeLanguage", [this](const std::any&) { Refresh(); });
}

void BuildingWindow::OnShow(const std::any& userData) {
    // Must come before Refresh, since both the level and the row in the table are looked up by it.
    m_Building = std::any_cast<MotherBaseBuildingType>(userData);
    Refresh();
    // Not each window has a list. Where there is one it opens at the top, which is 1 on the
    // vertical axis.
    if (auto* list = Owner().Find<ScrollRect>("Items")) list->SetNormalizedPosition({0, 1});
    Game::Audio->PlayUISound(AudioEnum::UISound_PanelOpen);
}

void BuildingWindow::OnHide(const std::any&) {
    // Upgrades bought here may have changed the power that the HUD shows.
    Game::MainHUD->RefreshPlayerBattlePower();
    Game::Audio->PlayUISound(AudioEnum::UISound_PanelClose);
}

// A building that the player has no entry for counts as level 0, so its next step is the first
// one.
int BuildingWindow::Level() const {
    const auto& levels = UserData::Instance().MotherBaseBuildingLevelDic;
    const auto found = levels.find(m_Building);
    return found == levels.end() ? 0 : found->second;
}

// Money comes in while the player looks, as for a film.
void BuildingWindow::OnUpdate() {
    const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(m_Building);
    if (const auto* next = config ? config->NextStep(Level()) : nullptr) ShowPrice(*next);
}

void BuildingWindow::Refresh() {
    const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(m_Building);
    if (!config) return Log::Error("{0} has no row in the table of buildings.", EnumName(m_Building));
    const int level = Level();
    auto& picture = *Owner().Find<Image>("Building");
    picture.Sprite = SpriteAtlas::Find(config->Icon);
    picture.SetNativeSize();
    Owner().Find<Text>("BuildingInfo/Name/Text")->Content = config->Name;
    Owner().Find<Text>("BuildingInfo/Level/Text")->Content = std::to_string(level);
    Owner().Find<Text>("BuildingInfo/Desc")->Content = config->Desc;
    ShowNextLevel(*config, level);
    if (Owner().Find("Items")) RefreshUpgradeItem(*config, level);
}

void BuildingWindow::ShowNextLevel(const MotherBaseBuildingConfig& config, int level) {
    Object& upgrade = *Owner().Find("Upgrade");
    // Null at the last level. The bar with price and button then disappears, and the lists take
    // its place.
    const MotherBaseBuildingUpgradeConfig* next = config.NextStep(level);
    upgrade.SetActive(next);
    for (const auto& [part, bottom] : {std::pair{"Sheet", 50.0f}, {"Items", 112.0f}}) // down to the bar, or without it
        if (Object* object = Owner().Find(part)) {
            // Only the lower edge moves; the left, right and upper ones are written back as they
            // were. Items ends at 112 + 280 = 392 above the bar, and at 112 without it.
            RectTransform& place = *object->Rectangle;
            place.SetOffsets({place.OffsetMin().X, next ? bottom + 280 : bottom}, place.OffsetMax());
        }
    if (!next) return;
    upgrade.Find<Text>("NextLevel")->Content = Format("<color=#FFCF4D>Lv.{0}</color> {1}", next->Level, config.Name);
    upgrade.Find<Text>("UpgradeDesc")->Content = next->Desc;
    ShowPrice(*next);
}

void BuildingWindow::ShowPrice(const MotherBaseBuildingUpgradeConfig& next) {
    Object& upgrade = *Owner().Find("Upgrade");
    DemandItem::ShowAll(*upgrade.Find("CostContent"), DemandsOf(next.UpgradeCurrencyCost));
    const bool isAffordable = CanAffordAll(next.UpgradeCurrencyCost);
    // The grey button still takes taps, and LevelUp answers them with a tip.
    upgrade.Find<Text>("Button/Text")->Content = Words(isAffordable ? UpgradeKey : NotEnoughYetKey);
    upgrade.Find<Image>("Button")->Sprite = SpriteAtlas::Find(isAffordable ? "button_green" : "button_grey");
}

void BuildingWindow::LevelUp() {
    if (Dialog::IsTurnTaken()) return; // a double tap buys one level, however late the card that shows it comes
    const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(m_Building);
    const auto* next = config->NextStep(Level());
    if (!next) return;
    if (!CanAffordAll(next->UpgradeCurrencyCost)) return TipDialog::Show(TipType::Tip, Words(CannotUpgradeKey));
    // Both reasons to refuse, no further level and too little money, have been ruled out by now,
    // so nothing is paid in vain.
    PayAll(next->UpgradeCurrencyCost);
    MotherBaseBuilding::Upgrade(m_Building);
    Game::Audio->PlayUISound(AudioEnum::UISound_UpgradeBtn);
    Refresh();
    PunchScale(*Owner().Find("Building"), {0.12f, 0.12f, 0}, 0.5f, 4);
}

// What the building has opened can be raised by 5 levels more with each of its own; what the next one opens is shown.
void BuildingWindow::RefreshUpgradeItem(const MotherBaseBuildingConfig& config, int level) {
    Object& content = Owner().Find<ScrollRect>("Items")->Content()->Owner();
    // Rows are kept from one call to the next. All are hidden first, and those still due are shown
    // again below.
    for (Object* row : content.Children()) row->SetActive(false);
    const auto& steps = config.UpgradeConfigs;
    // The steps must be sorted by level, as the loop ends at the first one that is too high. At
    // level 3 it goes through the steps up to level 4, and those of level 4 are only announced.
    for (size_t i = 0; i < steps.size() && steps[i].Level <= level + 1; ++i)
        for (const int id : steps[i].UpgradeItem) {
            const UpgradeEffectConfig* upgrade = FindUpgrade(id);
            if (!upgrade || upgrade->NeedHide) continue;
            // The id serves as the row's name, by which it is found again. The listener is added
            // only to a new row; added at each Refresh, it would pile up, and one purchase would
            // refresh many times.
            Object* row = content.Find(std::to_string(id));
            if (!row) {
                row = &content.Find("Item")->Clone(content);
                row->Name = std::to_string(id);
                row->Get<UpgradeItem>()->OnUpgrade.Add(this, [this] { Refresh(); });
            }
            row->SetActive(true);
            const bool isOpen = steps[i].Level <= level;
            auto& item = *row->Get<UpgradeItem>();
            // The limit grows with the distance from the step's index. At level 3, an upgrade of
            // index 0 may reach (3 - 0) * 5 + 5 = 20, and one of index 2 may reach 10. One that
            // isn't open yet gets 0 and a mask with the level that opens it.
            item.UpdateData(*upgrade, isOpen ? (level - static_cast<int>(i)) * 5 + 5 : 0);
            if (!isOpen) item.SetIsNeedMask(steps[i].Level);
        }
}

} // namespace Dusktide
