#pragma once

#include "engine/ui/Button.h"
#include "ui/Dialog.h"

namespace Dusktide {

// A gift for watching a film. The player refuses or plays, and either way it closes. A class that derives from it says
// in Init what the film brings.
class OfferDialog : public Dialog {
public:
    Ref<Button> Refuse, Play;
    std::function<void()> OnClickButton; // by the opener: the player has decided

protected:
    // The film may end when nothing of the dialog is left, so onReward must not need it.
    void SetOffer(int video, std::function<void()> onReward);
    void OnOpen() override;
};
REFLECT_DERIVED(OfferDialog, Dialog, Refuse, Play)

} // namespace Dusktide
