#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "tables/player/CharacterSkillDatabase.h"
#include "ui/UIObject.h"

namespace Dusktide {

// A row of one of the player's skills: what it does, where it is on the main screen, and the way to its next level.
class CharacterSkillUpgradeItem final : public UIObject<const CharacterSkillConfig*> {
public:
    Ref<Image> Icon;
    Ref<Text> Title, Desc, BeforeValueText, AfterValueText; // the seconds until it is ready, now and at the next level
    Ref<Object> Arrow;
    Ref<Button> OpenSkillDetailDialogDialogBtn;
    Ref<Toggle> A, B;       // its place
    Ref<Object> CanUpgrade; // there is money for the next level

    Signal<> OnUpgrade;

    void UpdateData(const CharacterSkillConfig* const& value, const std::any& userData = {}) override;

    static std::string WaitText(const SkillUpgradeConfig* step); // as the button in battle counts it
    static bool IsMax(const CharacterSkillConfig& skill);
    static double CostOf(const CharacterSkillConfig& skill); // its next level
    static bool GetCanAfford(const CharacterSkillConfig& skill);

protected:
    void OnCreate() override;
    void OnUpdate() override;
};
REFLECT_DERIVED(CharacterSkillUpgradeItem, UIObjectBase, Icon, Title, Desc, BeforeValueText, AfterValueText, Arrow,
                OpenSkillDetailDialogDialogBtn, A, B, CanUpgrade)

} // namespace Dusktide
