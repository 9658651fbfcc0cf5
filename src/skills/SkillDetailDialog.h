#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "tables/player/CharacterSkillDatabase.h"
#include "ui/Dialog.h"

namespace Dusktide {

// All about a skill, and its next level for money. Opened with its row of the table.
class SkillDetailDialog final : public Dialog {
public:
    Ref<Image> SkillIcon;
    Ref<Text> SkillName, SkillLevel, SkillDesc, BeforeValueText;
    Ref<Button> UpgradeButton, Back;
    Ref<Text> UpgradeCostText;
    Ref<Image> UpgradeCostIcon;
    Ref<Object> CantUpgradeTip; // there is no further level

    Signal<> OnUpgrade;

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;
    void OnUpdate() override;

private:
    void UpdateData();
    void Upgrade();

    const CharacterSkillConfig* m_Skill = nullptr;
};
REFLECT_DERIVED(SkillDetailDialog, Dialog, SkillIcon, SkillName, SkillLevel, SkillDesc, BeforeValueText, UpgradeButton,
                Back, UpgradeCostText, UpgradeCostIcon, CantUpgradeTip)

} // namespace Dusktide
