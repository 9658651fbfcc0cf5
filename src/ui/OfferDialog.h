#pragma once

#include "battle/world/TimeSystem.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/Dialog.h"

#include <optional>

namespace Dusktide {

// A gift for watching a film. The player refuses or plays, and either way it closes; a battle waits for him. A class
// that derives from it says in Init what the film brings. Its template includes UI/OfferDialog.prefab.
class OfferDialog : public Dialog {
public:
    Ref<Button> Refuse, Play;
    Ref<Text> RewardText, Times;         // what it brings, and how often it can still be had today
    std::function<void()> OnClickButton; // by the opener: the player has decided

protected:
    // The film may end when nothing of the dialog is left, so onReward must not need it.
    void SetOffer(int video, std::function<void()> onReward);
    void ShowTimes(int left);
    void OnOpen() override;

private:
    Routine WakeUp();

    std::optional<TimeSystem::Hold> m_Hold;
};
REFLECT_DERIVED(OfferDialog, Dialog, Refuse, Play, RewardText, Times)

} // namespace Dusktide
