/*
 * Asks the server for the lowest version it accepts and, if this build is older, shows a dialog
 * whose one button leads to GoToUpdate. That asks for the address of the update page and opens it;
 * the settings call it too. Both requests answer later, through callbacks tied to an owner: the
 * caller's for the check, the HUD for the update.
 */
#include "ui/settings/VersionCheck.h"

#include "engine/app/Platform.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/build/ChannelSetting.h"
#include "framework/net/Patiently.h"
#include "framework/net/ServerComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

#include <optional>

namespace Dusktide {

using KorvaneFramework::Runtime::BuildConfiguration;
using KorvaneFramework::Runtime::Patiently;
namespace {

constexpr const char* TooOldKey = "[CenterControlComponent.f3a4059e66763302d627d1c57b71f7af]";
constexpr const char* MustUpdateKey = "[CenterControlComponent.32ac152be1911e9360047dcb0898cf70]";
constexpr const char* NoConnectionKey = "[CenterControlComponent.7fd2e450eaac4f4cc3aa0f98fe4955d3]";

// Others may answer in the server's place, and their pages name addresses such as 192.168.1.1.
bool IsTooOldFor(std::string_view reply) {
    // Digits, dots, blanks and line breaks make a version, so "1.4.0" with a line break after it
    // passes. A page of HTML has letters and is ignored, which keeps a foreign answer from locking
    // players out.
    const bool isVersion = reply.find_first_not_of("0123456789. \r\n") == reply.npos;
    return isVersion && !BuildConfiguration::Instance().IsNewOrEqualThan(reply);
}

// Whoever listens in on players mustn't choose what they install.
bool OpenUpdate(std::string address) {
    // Blanks and line breaks go first, as one in front would make the test of the prefix fail.
    // Builds for tests may open addresses of other kinds.
    std::erase_if(address, [](char letter) { return letter <= ' '; });
    const bool isSafe = address.starts_with("https://") || BuildConfiguration::Instance().BuildForTest;
    return isSafe && Platform::OpenLink(address);
}

} // namespace

void CheckVersionCode(const Tracked* owner) {
    // A build without a server domain has nobody to ask, so everybody plays.
    if (BuildConfiguration::Instance().LogicDomain.empty()) return;
    const auto platform = EnumName(BuildConfiguration::Instance().MarketPlatform);
    const HttpRequest request = Game::Server->Post("getMinimumVersionCode", {{"marketPlatform", platform}});
    request.OnComplete(owner, [](const HttpReply& reply) {
        // A failed request counts as no answer and asks nothing of the player.
        if (reply.Failed() || !IsTooOldFor(reply.Body)) return;
        TipDialog::Show({TipType::Tip, Words(TooOldKey), {{Words(MustUpdateKey), GoToUpdate, false}}});
    });
}

void GoToUpdate() {
    const std::string& channel = KorvaneBuild::Runtime::ChannelSetting::Instance().Config.Name;
    static std::optional<HttpRequest> request; // an impatient player gets one page, and doesn't begin the wait anew
    // The request outlives the call, so taps during the wait end here. Once it is done, whether it
    // went well or not, the next tap asks again.
    if (request && !request->IsDone()) return;
    request = Patiently([&] { return Game::Server->Post("getUpdateUrl", {{"marketPlatform", channel}}); });
    request->OnComplete(Game::HUD, [](const HttpReply& reply) {
        // A failed request, a refused address and a link that doesn't open all end in the same
        // tip.
        if (!reply.Failed() && OpenUpdate(reply.Body)) return;
        TipDialog::Show(TipType::Tip, Words(NoConnectionKey));
    });
}

} // namespace Dusktide
