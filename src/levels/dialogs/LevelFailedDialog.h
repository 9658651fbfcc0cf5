#pragma once

#include "engine/ui/Button.h"
#include "levels/LevelResult.h"
#include "levels/dialogs/RatingData.h"
#include "ui/Dialog.h"

namespace Dusktide {

// A lost battle. Opened with LevelFailedDialogData.
class LevelFailedDialog : public Dialog {
public:
    Ref<Dusktide::RatingData> RatingData;
    Ref<Text> Reason;
    Ref<Object> NextTime; // what would have helped
    Ref<Button> Continue;

protected:
    void Init(const std::any& userData) override;
    virtual void ChildInit() {}

private:
    void ShowNextTime();
    void Leave();

    LevelFailedDialogData m_Data;
};
REFLECT_DERIVED(LevelFailedDialog, Dialog, RatingData, Reason, NextTime, Continue)

// Offers another try at once, with a boost for those who watch a film.
class LevelFailedHelpDialog final : public LevelFailedDialog {
public:
    Ref<Object> Group; // of the boosts' toggles
    Ref<Button> RestartButton;

protected:
    void ChildInit() override;

private:
    void Choose(int boost, bool isOn);
    void TakeHelpAway();
    void UpgradeAdsIcon();
    void Restart();
    void SeeAds();

    int m_SelectAdsTypeIndex = 0; // 0: none
};
REFLECT_DERIVED(LevelFailedHelpDialog, LevelFailedDialog, Group, RestartButton)

} // namespace Dusktide
