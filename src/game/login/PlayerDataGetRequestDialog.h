#pragma once

#include "engine/ui/Button.h"
#include "ui/Dialog.h"

namespace Dusktide {

// Asks whether the game may keep what it has to know of the player, where the channel wants that. Who refuses doesn't
// play.
class PlayerDataGetRequestDialog final : public Dialog {
public:
    Ref<Button> UserAgreementButton, PrivacyPolicyButton, AgreeBtn, RefuseBtn;
    std::function<void()> CallBack; // by the opener: the player agrees

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override { FadeIn(); }
};
REFLECT_DERIVED(PlayerDataGetRequestDialog, Dialog, UserAgreementButton, PrivacyPolicyButton, AgreeBtn, RefuseBtn)

} // namespace Dusktide
