/*
 * Links two buttons to the policies; the others store the agreement or quit the game.
 */
#include "game/login/PlayerDataGetRequestDialog.h"

#include "engine/app/Application.h"
#include "framework/storage/SettingComponent.h"
#include "tables/Game.h"
#include "ui/settings/PolicyLink.h"

namespace Dusktide {

void PlayerDataGetRequestDialog::Init(const std::any&) {
    LinkToPolicy(*UserAgreementButton, "/agreement/user.html");
    LinkToPolicy(*PrivacyPolicyButton, "/agreement/privacy.html");
    AgreeBtn->Clicked.Add(this, [this] {
        Game::Setting->SetBool("Setting.IsAgreeUserInstruction", true);
        Game::Setting->Save();
        // The setting has to be stored by now: the callback from LandScene checks it and would
        // otherwise open this dialog again.
        if (CallBack) CallBack();
        Dispose();
    });
    RefuseBtn->Clicked.Add(this, [] { Application::Quit(); });
}

} // namespace Dusktide
