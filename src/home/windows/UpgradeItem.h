#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "tables/player/UpgradeDatabase.h"
#include "ui/UIObject.h"

namespace Dusktide {

// A row of something that the player can raise: what it is, how much better it gets, and for how much.
class UpgradeItem final : public UIObjectBase {
public:
    Ref<Image> Icon;
    Ref<Text> Level, Title, Desc, BeforeValueText, AfterValueText;
    Ref<Object> Arrow;
    Ref<Button> UpgradeButton;
    Ref<Image> UpgradeCostIcon;
    Ref<Text> UpgradeCostText, Missing; // of the price
    Ref<Button> AdsBtn;                 // over a price that is too high: some of its currency for a film
    Ref<Button> CantUpgradeTipButton;   // the building has to grow first
    Ref<Object> UnLockMask, Max;

    Signal<> OnUpgrade; // the player has paid; what this changes is saved with it

    void UpdateData(const UpgradeEffectConfig& upgrade, int maxLimitUpgradeLevel); // the highest level for now
    void SetIsNeedMask(int buildingLevel);                                         // that opens it

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    bool IsMax() const;
    void ShowValues();
    void RefreshCanAfford();
    void Upgrade();
    void Celebrate(float before); // the value

    const UpgradeEffectConfig* m_Upgrade = nullptr;
    int m_Limit = 0;
};
REFLECT_DERIVED(UpgradeItem, UIObjectBase, Icon, Level, Title, Desc, BeforeValueText, AfterValueText, Arrow,
                UpgradeButton, UpgradeCostIcon, UpgradeCostText, Missing, AdsBtn, CantUpgradeTipButton, UnLockMask, Max)

} // namespace Dusktide
