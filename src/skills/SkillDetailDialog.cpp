/*
 * Shows one skill with its level, text and price, and sells the next level. Init keeps the table
 * row, and UpdateData fills the widgets from that row and the player's data, both at the start and
 * after a purchase. Upgrade takes the money, raises the level, and then brings the skill bar, the
 * dialog, the listeners and the save up to date in that order.
 */
#include "skills/SkillDetailDialog.h"

#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioComponent.h"
#include "framework/utility/Math.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "skills/CharacterSkillUpgradeItem.h"
#include "skills/SkillBar.h"
#include "tables/Game.h"
#include "ui/ResourceComponent.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void SkillDetailDialog::Init(const std::any& userData) {
    // The cast needs exactly a pointer to const: any other type in userData, even a pointer to
    // non-const, throws std::bad_any_cast. The row isn't copied, so it must outlive the dialog.
    m_Skill = std::any_cast<const CharacterSkillConfig*>(userData);
    Back->Clicked.Add(this, [this] { Dispose(); });
    UpgradeButton->Clicked.Add(this, [this] { Upgrade(); });
    UpdateData();
}

void SkillDetailDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
}

void SkillDetailDialog::UpdateData() {
    const int level = UserData::Instance().GetSkillLevel(m_Skill->Id);
    const SkillUpgradeConfig* step = m_Skill->GetUpgradeConfig(level);
    const bool isMax = CharacterSkillUpgradeItem::IsMax(*m_Skill);
    SkillIcon->Sprite = SpriteAtlas::Find(m_Skill->Icon);
    SkillName->Content = m_Skill->Name;
    SkillLevel->Content = Format("Lv.{0}", level);
    SkillDesc->Content = m_Skill->GetDesc(m_Skill->Detail, level);
    BeforeValueText->Content = CharacterSkillUpgradeItem::WaitText(step);
    // The button and the tip exclude each other: at the highest level the tip takes the button's
    // place.
    UpgradeButton->Owner().SetActive(!isMax);
    CantUpgradeTip->SetActive(isMax);
    UpgradeCostIcon->Sprite = ResourceComponent::GetCurrencyTypeIcon(m_Skill->CostCurrencyType);
    const double cost = CharacterSkillUpgradeItem::CostOf(*m_Skill);
    UpgradeCostText->Content = KorvaneFramework::Runtime::Utility::Math::GetDoubleString(cost);
}

// Money may come in while the player looks.
void SkillDetailDialog::OnUpdate() { UpgradeButton->Interactable = CharacterSkillUpgradeItem::GetCanAfford(*m_Skill); }

void SkillDetailDialog::Upgrade() {
    UserData& player = UserData::Instance();
    Game::Audio->PlayUISound(AudioEnum::UISound_UpgradeBtn);
    // The button's state is set once a frame, so both conditions are tested again at the moment of
    // paying.
    if (CharacterSkillUpgradeItem::IsMax(*m_Skill) || !CharacterSkillUpgradeItem::GetCanAfford(*m_Skill)) return;
    // The price is asked for and paid before the level goes up; UpdateData asks afresh for the
    // next one.
    player.Afford(m_Skill->CostCurrencyType, CharacterSkillUpgradeItem::CostOf(*m_Skill));
    player.UpgradeSkill(m_Skill->Id);
    player.AnalyzeData.EventKey("SkillUpgrade", 1);
    if (SkillBar::Current) SkillBar::Current->RefreshSkill();
    UpdateData();
    PunchScale(SkillIcon->Owner(), {0.25f, 0.25f, 0}, 0.4f, 4);
    OnUpgrade.Raise();
    // Saving comes last, so that the save holds the payment, the new level and whatever the
    // listeners of OnUpgrade changed.
    PlayerSave::SaveGame();
}

} // namespace Dusktide
