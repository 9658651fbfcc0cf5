/*
 * Checks what a player is told about new versions, against a server in the same process whose
 * answer the tests change from case to case. Choices plays one start of a 1.4.2 game and counts
 * the buttons of the dialog that follows, if there is one. GoToUpdate asks for a page and either
 * opens it or shows a dialog. Both need frames to run before a result can be seen, and the dialogs
 * are destroyed before the next case.
 */
#include "ui/settings/VersionCheck.h"

#include "engine/app/Application.h"
#include "engine/app/MainThread.h"
#include "engine/app/Platform.h"
#include "engine/net/LoopbackServer.h"
#include "engine/ui/Button.h"
#include "engine/ui/TestCanvas.h"
#include "framework/audio/AudioComponent.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/net/ServerComponent.h"
#include "tables/Services.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

using namespace KorvaneFramework::Runtime;
struct VersionCheck : testing::Test {
    TestCanvas Canvas;
    Dusktide::Services Services{Canvas.Top};
    // A copy of the configuration as it was, since the tests replace the shared one; the
    // destructor puts it back.
    BuildConfiguration Build = BuildConfiguration::Instance();
    Object& Dialogs = Canvas.Top.AddChild("Dialogs");

    VersionCheck() {
        Services.Add(Game::Server);
        Services.Add(Game::Localization);
        Services.Add(Game::Audio);
        Object& hud = Canvas.Add("HUD", {});
        hud.Add<HUDComponent>().Screen = hud.Get<Image>();
        Game::HUD = hud.Get<HUDComponent>();
        // Tip dialogs are expected under this root, where the tests look for them.
        Game::HUD->DialogRoot = &Dialogs;
    }
    ~VersionCheck() override { BuildConfiguration::SetInstance(Build); }
    // How many buttons the player has to choose from; 0 when he is left alone.
    size_t Choices(const std::string& server) {
        BuildConfiguration::SetInstance({.MajorVer = 1, .MinorVer = 4, .PitchVer = 2, .LogicDomain = server});
        CheckVersionCode(Game::HUD);
        for (int i = 0; i < 10; ++i) {
            MainThread::WaitForExpected();
            Application::Frame(1.0f / 30, false);
        }
        const auto* tip = Dialogs.GetInChildren<TipDialog>();
        const size_t buttons = tip ? tip->BtnGroup->GetAllInChildren<Button>().size() : 0;
        // A dialog left over would be counted by the next call, so it is destroyed and a frame is
        // run.
        Dialogs.DestroyChildren();
        Application::Frame(1.0f / 30, false);
        return buttons;
    }
};

TEST_F(VersionCheck, OnlyThoseWhoAreTooOldHaveToUpdate) {
    std::string oldest;
    const LoopbackServer server(
        [&](const std::string&) { return oldest.empty() ? std::string() : LoopbackServer::Ok(oldest); });
    EXPECT_EQ(Choices(""), 0u);
    oldest = "1.4.2";
    EXPECT_EQ(Choices(server.Address()), 0u);
    // Being higher in the second or the third number is enough, and a line break at the end is
    // ignored. One button means that he can't decline.
    for (const char* newer : {"1.5.0", "1.4.3\n"}) {
        oldest = newer;
        EXPECT_EQ(Choices(server.Address()), 1u) << newer;
    }
    // A network that wants a login answers with its own page; the numbers and dots in the link
    // mustn't pass for a version newer than 1.4.2.
    for (const char* noAnswer :
         {"", "<html>Welcome to our hotel</html>", "<a href=\"http://192.168.1.1\">Log in</a>"}) {
        oldest = noAnswer;
        EXPECT_EQ(Choices(server.Address()), 0u) << noAnswer;
    }
}

TEST_F(VersionCheck, UpdatesComeFromSafePagesOnly) {
    // Static, because the opener below captures nothing.
    static std::string opened;
    std::string page;
    // Atomic, as it is counted by the server while this thread spins on it.
    std::atomic<int> asked = 0;
    const LoopbackServer server([&](const std::string&) {
        ++asked;
        return LoopbackServer::Ok(page);
    });
    const auto opener = std::exchange(Platform::LinkOpener, [](const std::string& address) {
        opened += address;
        return true;
    });
    for (const auto& [answer, expected] : {std::pair("https://dusktide.test/new\n", "https://dusktide.test/new"),
                                           std::pair("http://dusktide.test/new", ""), std::pair("", "")}) {
        BuildConfiguration::SetInstance({.LogicDomain = server.Address()});
        page = answer;
        opened = "";
        asked = 0;
        // The test waits until this request has reached the server. No frame has run by then, so
        // the answer is still unhandled when he taps again, and the second tap mustn't send
        // another request.
        GoToUpdate();
        while (asked == 0) std::this_thread::yield();
        GoToUpdate(); // the player can't wait
        for (int i = 0; i < 10; ++i) {
            MainThread::WaitForExpected();
            Application::Frame(1.0f / 30, false);
        }
        EXPECT_EQ(opened, expected) << answer;
        EXPECT_EQ(asked, 1) << "each tap would begin the wait anew";
        EXPECT_EQ(Dialogs.GetInChildren<TipDialog>() != nullptr, opened.empty()) << "else he is told";
        Dialogs.DestroyChildren();
    }
    Platform::LinkOpener = opener;
}

} // namespace
} // namespace Dusktide
