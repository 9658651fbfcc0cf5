/*
 * Asks the server for the address of the update page, naming the build's channel, and opens what
 * the reply contains.
 */
#include "ui/settings/GoToUpdate.h"
#include "engine/app/Platform.h"
#include "framework/build/ChannelSetting.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/net/ServerComponent.h"
#include "tables/Game.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using KorvaneGame::Game;

void GoToUpdate() {
    const std::string& channel = KorvaneBuild::Runtime::ChannelSetting::Instance().Config.Name;
    const HttpRequest request = Game::Server->Post("getUpdateUrl", {{"marketPlatform", channel}});
    request.OnComplete(Game::HUD, [](const HttpReply& reply) {
        // The body counts as an address only if the request went well. A failed request and a link
        // that doesn't open end in the same tip.
        if (!reply.Failed() && Platform::OpenLink(reply.Body)) return;
        const char* unreachable = "[CenterControlComponent.7fd2e450eaac4f4cc3aa0f98fe4955d3]";
        TipDialog::Show(TipType::Tip, Game::Localization->GetScriptString(unreachable));
    });
}

} // namespace Dusktide
