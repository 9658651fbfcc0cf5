/*
 * Checks the list of other games, from the bytes of a picture to the items on the panel. The first
 * test covers reading pictures that come from outside, with a limit on their size. The second
 * serves several replies from a local server, builds a small canvas for each, and compares the
 * names shown with those expected. A reply that is an error, empty or not JSON must leave the
 * panel hidden.
 */
#include "framework/net/RecommendComponent.h"

#include "engine/app/Application.h"
#include "engine/app/MainThread.h"
#include "engine/assets/Files.h"
#include "engine/draw/Picture.h"
#include "engine/net/LoopbackServer.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/Text.h"
#include "framework/PlayerFolder.h"
#include "framework/build/BuildConfiguration.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {
namespace {

using Engine::LoopbackServer;

TEST(Picture, FromOutsideIsWhatItSaysAndNotTooLarge) {
    const Engine::PlayerFolder player;
    std::filesystem::create_directories(player.Path);
    Engine::Picture picture({3, 2});
    // A mark in the last corner would show a mix-up of rows and columns when the pixels are
    // compared.
    picture.At(2, 1) = 0xFF0000FF;
    ASSERT_TRUE(SavePng(picture, player.Path / "icon.png"));
    const std::string bytes = *Engine::Files::Read(player.Path / "icon.png");
    // The picture is 3 wide, so a limit of 3 just admits it and a limit of 2 refuses it.
    const auto read = Engine::ReadPicture(bytes, 3);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Pixels, picture.Pixels);
    EXPECT_FALSE(Engine::ReadPicture(bytes, 2));
    // A file cut off after 40 bytes gives no picture rather than a partly filled one.
    EXPECT_FALSE(Engine::ReadPicture(bytes.substr(0, 40), 3));
    EXPECT_FALSE(Engine::ReadPicture("<svg width=\"1\" height=\"1\"/>", 3));
}

TEST(RecommendComponent, ShowsOtherGamesInTheirOrderAndNothingWithoutAny) {
    // "BA" shows that the order of the reply is kept and not sorted. A code other than 200 in the
    // body hides the games even when some are listed.
    const struct {
        std::string Reply, Names;
    } cases[] = {{R"({"code": 200, "msg": [{"Game": "B"}, {"Game": "A"}]})", "BA"},
                 {R"({"code": 500, "msg": [{"Game": "B"}]})", ""},
                 {R"({"code": 200, "msg": []})", ""},
                 {"<html>", ""}};
    const BuildConfiguration build = BuildConfiguration::Instance();
    for (const auto& [reply, names] : cases) {
        // The handler refers to a reply held in the table, which outlives the server of this pass.
        const LoopbackServer server([&reply = reply](const std::string&) { return LoopbackServer::Ok(reply); });
        BuildConfiguration::SetInstance({.PromotionDomain = server.Address()});
        Engine::TestCanvas canvas;
        Engine::Object& panel = canvas.Add("Panel", {});
        panel.Add<Engine::ScrollRect>();
        Engine::Object& list = canvas.Add(panel, "Content", {});
        // The item template stands outside the panel, so its own text isn't among those collected
        // from the list.
        Engine::Object& game = canvas.Add("Game", {});
        game.Add<Engine::Button>();
        canvas.Add(game, "Icon", {});
        game.AddChild("Text").Add<Engine::Text>();
        auto& others = canvas.Top.AddChild("Others").Add<RecommendComponent>();
        others.Panel = &panel;
        others.GameScrollRect = panel.Get<Engine::ScrollRect>();
        others.RecommendItemPrefab = &game;
        others.Close = game.Get<Engine::Button>();
        // Each round waits for expected work before its frame, which gives the reply time to
        // arrive and the items time to be made.
        for (int i = 0; i < 5; ++i) {
            Engine::MainThread::WaitForExpected();
            Engine::Application::Frame(1.0f / 30, false);
        }
        std::string shown;
        for (const auto* name : list.GetAllInChildren<Engine::Text>()) shown += name->Content;
        EXPECT_EQ(shown, names) << reply;
        EXPECT_EQ(panel.IsActive(), !names.empty()) << reply;
    }
    // The configuration is global and still points to a server that is gone.
    BuildConfiguration::SetInstance(build);
}

} // namespace
} // namespace KorvaneFramework::Runtime
