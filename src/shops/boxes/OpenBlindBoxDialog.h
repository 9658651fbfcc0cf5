#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "shops/boxes/BlindBoxDraw.h"
#include "ui/Dialog.h"

namespace Dusktide {

struct OpenedBoxes {
    const BlindBoxConfig* Box = nullptr;
    std::string Number;
    std::vector<BlindBoxRewardData> Finds;
};

// Shows one after the other what was in the capsules that the player has bought, then all of it together. Everything is
// his already: a tap goes on, and he can leave whenever he likes. Opened with OpenedBoxes.
class OpenBlindBoxDialog final : public Dialog {
public:
    Ref<Button> Screen, JumpBtn;
    Ref<Object> Box, Lid, Light; // the capsule; its lid and the light in it
    Ref<Image> Icon;             // what comes out
    Ref<Object> Result;          // its name, and whether it's new
    Ref<Object> Opened;          // a cell for each of several capsules, behind the pattern
    Ref<Text> Hint, Rarity, RewardName, RewardDetail;
    Ref<Object> New, Changed;
    Ref<Object> RewardView, Item; // all of it, and the pattern

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    Routine Present();
    void Close();                               // the next capsule stands there
    void Shake(const BlindBoxRewardData& find); // the better, the longer
    void Open(size_t index);
    void ShowAll();
    Wait Pause(float seconds); // or until a tap

    OpenedBoxes m_Opened;
    bool m_HasTapped = false, m_HasSkipped = false;
    double m_PauseEnd = 0;
};
REFLECT_DERIVED(OpenBlindBoxDialog, Dialog, Screen, JumpBtn, Box, Lid, Light, Icon, Result, Opened, Hint, Rarity,
                RewardName, RewardDetail, New, Changed, RewardView, Item)

} // namespace Dusktide
