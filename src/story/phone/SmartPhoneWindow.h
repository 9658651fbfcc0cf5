#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "story/phone/ApplicationPanel.h"
#include "story/phone/PhoneCallPanel.h"
#include "tables/player/SmartPhoneDatabase.h"
#include "ui/Dialog.h"
#include "ui/Windows.h"

namespace Dusktide {

// The phone in the player's hands: a desktop of applications, of which one is open at a time.
//
//     SmartPhoneWindow::OpenApplication<WalletPanel>([](WalletPanel& wallet) { … });
class SmartPhoneWindow final : public Windows {
public:
    Ref<Button> CloseButton, HomeButton;
    Ref<Object> LauncherRoot; // the open application and its dialogs lie in here, and go with it
    Ref<Object> DialogRoot;   // for dialogs of the phone itself
    Ref<Object> Desktop, ApplicationBtnPrefab;
    Ref<Text> Night;
    Ref<Dusktide::PhoneCallPanel> PhoneCallPanel; // shown for the length of a call

    // The phone slides in, if it isn't there, and opens this application.
    template <class Panel> static void OpenApplication(std::function<void(Panel&)> onShow = {}) {
        OpenWindowsAsync<SmartPhoneWindow>(
            [onShow = std::move(onShow)](SmartPhoneWindow& phone) { phone.ShowApplicationPanel<Panel>(onShow); });
    }
    template <class Panel> void ShowApplicationPanel(std::function<void(Panel&)> onShow = {}) {
        Launch(Panel::Type(), [onShow = std::move(onShow)](ApplicationBasePanel& panel) {
            if (onShow) onShow(static_cast<Panel&>(panel));
        });
    }

    void Launch(ApplicationType type, std::function<void(ApplicationBasePanel&)> onShow = {});
    void RefreshDesktop();
    void GoHome();
    DialogHandle AskForName(); // whose phone it is; who has said so is greeted

protected:
    void OnInit() override;
    void OnShow(const std::any&) override;
    void OnHide(const std::any&) override;
    void OnUpdate() override;
    bool IsKept() const override { return false; }

private:
    void CloseApplication();

    AssetHandle m_Application;
    DateTime m_ShownDay;
};
REFLECT_DERIVED(SmartPhoneWindow, Windows, CloseButton, HomeButton, LauncherRoot, DialogRoot, Desktop,
                ApplicationBtnPrefab, Night, PhoneCallPanel)

} // namespace Dusktide
