#pragma once

#include "engine/core/Signal.h"
#include "engine/scene/Component.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "playerdata/save/PlayerLogin.h"

namespace Dusktide {

// The title screen: the first thing that a player sees. It finds out who plays on this device and lets them in.
class LandScene final : public Component {
public:
    Ref<Text> PlayerName;
    Ref<Button> Enter;
    Signal<> OnLand; // the player is in and the curtain is closed

private:
    struct Choice {
        const char* Label; // a key
        std::function<void()> Action;
    };

    void OnStart() override;
    void Refresh();
    void EnterClicked();
    void OnLoginSuccess(const std::string& accountId);
    void BehindTheCurtain(std::function<void()> work);
    void FindPlayer();
    void BeginAnew();
    void Ask(const std::string& question, const std::vector<Choice>& choices);
    void AskWhich(PlayerLogin::Found found);
    void EnterGame(std::unique_ptr<UserData> player);
    void EnterGameAnew();

    PlayerLogin::Found m_Found; // while the player is asked which of it
    bool m_IsLoggingIn = false; // a second tap doesn't log in twice
};
REFLECT_DERIVED(LandScene, Component, PlayerName, Enter)

} // namespace Dusktide
