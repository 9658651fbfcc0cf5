/*
 * Fills and runs one row of the skill list: level and texts, waiting times, the two places on the
 * skill bar and the mark for an affordable upgrade. UpdateData writes what changes with the skill
 * or its level, while OnUpdate follows what may change at any time, the equipped skills and the
 * money. The toggles write to the player's equipment and have the skill bar read it again.
 */
#include "skills/CharacterSkillUpgradeItem.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "playerdata/UserData.h"
#include "skills/SkillBar.h"
#include "skills/SkillDetailDialog.h"
#include "tables/Game.h"

#include <cmath>

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
// A cool-down of 22 with a stat of 0.9 is 19.8 and shows as 20s. No step gives an empty text.
std::string CharacterSkillUpgradeItem::WaitText(const SkillUpgradeConfig* step) {
    return step ? Format("{0}s", std::ceil(step->ColdDown * UserData::Instance().GetStatValue(StatType::SkillColdDown)))
                : "";
}

bool CharacterSkillUpgradeItem::IsMax(const CharacterSkillConfig& skill) {
    return UserData::Instance().GetSkillLevel(skill.Id) >= skill.MaxLevel;
}
double CharacterSkillUpgradeItem::CostOf(const CharacterSkillConfig& skill) {
    // At level 3 this is the price of level 4. OnUpdate asks IsMax first, so it never wants a
    // price beyond the last level.
    return skill.GetUpgradeCost(UserData::Instance().GetSkillLevel(skill.Id) + 1);
}
bool CharacterSkillUpgradeItem::GetCanAfford(const CharacterSkillConfig& skill) {
    return UserData::Instance().CanAfford(skill.CostCurrencyType, CostOf(skill));
}

void CharacterSkillUpgradeItem::OnCreate() {
    using Equipped = EquipCharacterSkill;
    // One handler serves both places: the member pointers say which slot to empty and which setter
    // fills it. An emptied slot holds -1, the id that stands for no skill.
    const auto listen = [this](Toggle& toggle, int Equipped::*slot, void (Equipped::*equip)(int)) {
        toggle.Changed.Add(this, [=, this](bool isOn) {
            Equipped& equipped = UserData::Instance().EquipCharacterSkill;
            if (isOn)
                (equipped.*equip)(Value->Id);
            else
                equipped.*slot = -1;
            if (isOn) Game::Audio->PlayUISound(AudioEnum::UISound_ClickMapPoint);
            if (SkillBar::Current) SkillBar::Current->RefreshSkill();
        });
    };
    listen(*A, &Equipped::SkillA, &Equipped::SetSkillA);
    listen(*B, &Equipped::SkillB, &Equipped::SetSkillB);
    OpenSkillDetailDialogDialogBtn->Clicked.Add(this, [this] {
        Dialog::OpenDialog<SkillDetailDialog>(Value, [item = Ref(this)](SkillDetailDialog& dialog) {
            dialog.OnUpgrade.Add(item.Get(), [item] {
                // The row is brought up to date first, so whoever listens to OnUpgrade finds the
                // new level on it.
                item->UpdateData(item->Value);
                item->OnUpgrade.Raise();
            });
        });
    });
}

void CharacterSkillUpgradeItem::UpdateData(const CharacterSkillConfig* const& value, const std::any& userData) {
    UIObject::UpdateData(value, userData);
    const int level = UserData::Instance().GetSkillLevel(value->Id);
    Icon->Sprite = SpriteAtlas::Find(value->Icon);
    Title->Content = Format("<size=32>Lv.{0}</size> {1}", level, value->Name);
    Desc->Content = value->GetUpgradeDesc(level);
    const SkillUpgradeConfig *step = value->GetUpgradeConfig(level), *next = value->GetUpgradeConfig(level + 1);
    BeforeValueText->Content = WaitText(step);
    AfterValueText->Content = WaitText(next);
    // The rounded texts are compared, not the times: 19.8 and 19.3 both read 20s, so no arrow
    // promises a gain that the player couldn't see.
    const bool isQuicker = !IsMax(*value) && AfterValueText->Content != BeforeValueText->Content;
    AfterValueText->Owner().SetActive(isQuicker);
    Arrow->SetActive(isQuicker);
}

// Other rows take their places, and money comes and goes.
void CharacterSkillUpgradeItem::OnUpdate() {
    if (!Value) return;
    const EquipCharacterSkill& equipped = UserData::Instance().EquipCharacterSkill;
    // Must be silent. If another row takes place A, this toggle goes off, and its handler would
    // write -1 over the skill that has just moved in.
    if (A->IsOn != (equipped.SkillA == Value->Id)) A->SetOnSilently(!A->IsOn);
    if (B->IsOn != (equipped.SkillB == Value->Id)) B->SetOnSilently(!B->IsOn);
    CanUpgrade->SetActive(!IsMax(*Value) && GetCanAfford(*Value));
}

} // namespace Dusktide
