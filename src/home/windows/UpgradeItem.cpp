/*
 * Fills a row for one upgrade and carries out its purchase. UpdateData stores the upgrade and the
 * level limit that the other methods read, so it has to come before a tap, ShowValues or
 * SetIsNeedMask. From then on OnUpdate keeps checking the price against what the player has. A tap
 * runs through Upgrade, which raises the level, takes the price, fills the row again with the same
 * upgrade and limit, and raises OnUpgrade before it saves.
 */
#include "home/windows/UpgradeItem.h"

#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioComponent.h"
#include "framework/utility/Math.h"
#include "home/offers/MaterialRewardAdDialog.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/VariableDatabase.h"
#include "tables/Words.h"
#include "ui/ResourceComponent.h"
#include "ui/TipDialog.h"
#include "ui/widgets/Sparks.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
using KorvaneFramework::Runtime::Utility::Math::GetDoubleString;
namespace {

constexpr const char* RaiseBuildingKey = "[UpgradeItem.8a8962139f797d04772cefec1521262d]";
constexpr const char* OpensAtKey = "[UpgradeItem.5e979c483587c4d135e3494c23d4585f]";

// From 1000 on the unit is left out: 999 is written with upgrade.Unit, 1000 goes through
// GetDoubleString alone.
std::string Written(const UpgradeEffectConfig& upgrade, float value) {
    if (value >= 1000) return GetDoubleString(static_cast<double>(value));
    return FormatValue(value).ToString(upgrade.Unit);
}

// Only a Pre upgrade computes from the default of its stat. With another compute type, or a stat
// that has no default, the formula starts from 0.
float ValueAt(const UpgradeEffectConfig& upgrade, int level) {
    const auto& defaults = ConfigComponent::Get<VariableDatabase>()->DefaultStatValue;
    const auto found = defaults.find(upgrade.StatType);
    const bool hasDefault = upgrade.ComputeType == ComputeType::Pre && found != defaults.end();
    return upgrade.UpgradeFormula->GetComputeValue(hasDefault ? found->second : 0, level);
}

} // namespace

void UpgradeItem::OnCreate() {
    UpgradeButton->Clicked.Add(this, [this] { Upgrade(); });
    AdsBtn->Clicked.Add(this, [this] { MaterialRewardAdDialog::Open(m_Upgrade->CostCurrencyType); });
    CantUpgradeTipButton->Clicked.Add(this, [] { TipDialog::Show(TipType::Tip, Words(RaiseBuildingKey)); });
}

// With >= a saved level above MaxLevel still counts as the highest.
bool UpgradeItem::IsMax() const { return UserData::Instance().GetUpgradeLevel(m_Upgrade->Id) >= m_Upgrade->MaxLevel; }

void UpgradeItem::UpdateData(const UpgradeEffectConfig& upgrade, int maxLimitUpgradeLevel) {
    m_Upgrade = &upgrade;
    m_Limit = maxLimitUpgradeLevel;
    const int level = UserData::Instance().GetUpgradeLevel(upgrade.Id);
    // Decides which button stands in the row. At level 5 with a limit of 5 and a maximum of 10,
    // the tip button replaces the upgrade button; at level 10 of 10 both are gone, as isMax goes
    // before isLimit.
    const bool isMax = IsMax(), isLimit = level >= m_Limit;
    Icon->Sprite = SpriteAtlas::Find(upgrade.Icon);
    Level->Content = Format("Lv.{0}", level);
    Title->Content = upgrade.Title;
    Desc->Content = upgrade.Label;
    ShowValues();

    UnLockMask->SetActive(false);
    Max->SetActive(isMax);
    for (Object* part : {&AfterValueText->Owner(), Arrow.Get()}) part->SetActive(!isMax);
    UpgradeButton->Owner().SetActive(!isMax && !isLimit);
    CantUpgradeTipButton->Owner().SetActive(!isMax && isLimit);
    RefreshCanAfford();
}

void UpgradeItem::ShowValues() {
    const UserData& player = UserData::Instance();
    const int level = player.GetUpgradeLevel(m_Upgrade->Id);
    const float now = player.GetStatValue(m_Upgrade->StatType);
    // The formula gives only the step, which is added to the stat as it is now. With 30 at this
    // level, 40 at the next and a stat of 120, the row shows 120 and 130.
    const float gain = ValueAt(*m_Upgrade, level + 1) - ValueAt(*m_Upgrade, level);
    BeforeValueText->Content = Written(*m_Upgrade, now);
    AfterValueText->Content = Written(*m_Upgrade, now + gain);
}

// Has to follow UpdateData, which takes the mask off and may bring either button back. OnUpdate
// doesn't undo it, since RefreshCanAfford changes whether UpgradeButton reacts, not whether it is
// shown.
void UpgradeItem::SetIsNeedMask(int buildingLevel) {
    UnLockMask->SetActive(true);
    UpgradeButton->Owner().SetActive(false);
    CantUpgradeTipButton->Owner().SetActive(false);
    const std::string text = Words(OpensAtKey);
    UnLockMask->Find<Text>("Content")->Content = Format(text, buildingLevel);
}

// Blood flows in while the player looks.
void UpgradeItem::OnUpdate() {
    // Null until the first UpdateData, and RefreshCanAfford reads through it.
    if (m_Upgrade) RefreshCanAfford();
}

void UpgradeItem::RefreshCanAfford() {
    const CurrencyType currency = m_Upgrade->CostCurrencyType;
    const auto cost = static_cast<double>(UpgradeOffer::PriceOf(*m_Upgrade));
    const UserData& player = UserData::Instance();
    const double missing = cost - player.GetCurrencyValue(currency);
    UpgradeButton->Interactable = missing <= 0;
    UpgradeCostIcon->Sprite = ResourceComponent::GetCurrencyTypeIcon(currency);
    UpgradeCostText->Content = GetDoubleString(cost);
    // The parent is switched, so what surrounds the text goes with it.
    Missing->Owner().Parent()->SetActive(missing > 0);
    AdsBtn->Owner().SetActive(missing > 0 && MaterialRewardAdDialog::CanBeOffered(currency));
    if (missing <= 0) return;
    const double room = player.GetCurrencyMaxValue(currency); // saving doesn't help when there is too little of it
    const char* text = cost > room ? "[UpgradeItem.NoRoom]" : "[UpgradeItem.Missing]";
    // Rounded up, so that a price of 500 with 420.5 at hand asks for 80 and not 79.5. If there is
    // room for only 400, the text names those 400 instead.
    Missing->Content = Format(Words(text), GetDoubleString(cost > room ? room : std::ceil(missing)));
}

void UpgradeItem::Upgrade() {
    UserData& player = UserData::Instance();
    // Taken once, before the level rises, so that the check and the payment use the same price.
    const auto cost = static_cast<double>(UpgradeOffer::PriceOf(*m_Upgrade));
    Game::Audio->PlayUISound(AudioEnum::UISound_UpgradeBtn);
    if (IsMax() || !player.CanAfford(m_Upgrade->CostCurrencyType, cost)) return;
    // Has to be read before the level rises: Celebrate rolls up from it.
    const float before = player.GetStatValue(m_Upgrade->StatType);
    player.Upgrade(m_Upgrade->Id);
    player.Afford(m_Upgrade->CostCurrencyType, cost);
    player.AnalyzeData.EventKey(std::string(EnumName(m_Upgrade->UpgradeType)) + "Upgrade", 1);
    UpdateData(*m_Upgrade, m_Limit);
    Celebrate(before);
    OnUpgrade.Raise();
    PlayerSave::SaveGame(); // with what the purchase counts for
}

// The number rolls to what has just been bought.
void UpgradeItem::Celebrate(float before) {
    const float now = UserData::Instance().GetStatValue(m_Upgrade->StatType);
    // A second purchase within half a second would otherwise leave two rolls writing to the same
    // text.
    KillTweens(this);
    // The row may be given another upgrade while the number rolls. The roll remembers its own and
    // stops writing once they differ.
    TweenValue(this, before, now, 0.5f, [this, upgrade = m_Upgrade](float value) {
        if (upgrade == m_Upgrade) BeforeValueText->Content = Written(*upgrade, value);
    });
    for (Object* part : {&Icon->Owner(), &BeforeValueText->Owner()}) PunchScale(*part, {0.25f, 0.25f, 0}, 0.4f, 3);
    BurstSparks(Icon->Owner(), SpriteAtlas::Find("mark_up_gold"));
}

} // namespace Dusktide
