/*
 * Checks the registry of services and the messages between components. A service is entered under
 * its exact class while its scene lives and is launched through Game; a receiver is entered under
 * a message name and called by the bus until it is taken out or its owner goes. The test services
 * write to one static string when launched, which shows who was called and in what order.
 */
#include "framework/core/Game.h"

#include "engine/scene/Frames.h"
#include "framework/LogLines.h"
#include "framework/core/KorvaneMonoBehavior.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {

using Engine::TestScene;

struct Sun : KorvaneFrameworkComponent {
    void Launcher() override { Launched += "Sun "; }
    static inline std::string Launched;
};
REFLECT_DERIVED(Sun, KorvaneFrameworkComponent)
struct Moon : Sun {
    // Derived from Sun, so that asking for Sun would find it if the lookup took subclasses too.
    void Launcher() override { Launched += "Moon "; }
};
REFLECT_DERIVED(Moon, Sun)

struct Panel : KorvaneMonoBehavior {
    int Messages = 0;
};

TEST(Game, ServicesAreFoundByTheirExactClassWhileTheyLive) {
    Sun::Launched.clear();
    {
        TestScene scene;
        Moon& moon = scene.Top.Add<Moon>();
        EXPECT_EQ(Game::GetFrameworkComponent<Sun>(), nullptr);
        Sun& sun = scene.Top.Add<Sun>();

        Engine::LogLines log;
        scene.Top.Add<Sun>();
        EXPECT_EQ(log, std::vector<std::string>{
                           "Game Framework component type 'KorvaneFramework.Runtime.Sun' is already exist."});
        EXPECT_EQ(Game::GetFrameworkComponent<Sun>(), &sun);
        EXPECT_EQ(Game::GetFrameworkComponent<Moon>(), &moon);
        // The second Sun was turned away and is not launched; the others go in the order they were
        // added.
        Game::OnLauncher();
        EXPECT_EQ(Sun::Launched, "Moon Sun ");
    }
    EXPECT_EQ(Game::GetFrameworkComponent<Sun>(), nullptr);
    Game::OnLauncher();
    EXPECT_EQ(Sun::Launched, "Moon Sun ");
}

TEST(KorvaneMonoBehavior, HearsMessagesUntilItIsReleasedOrDestroyed) {
    TestScene scene;
    auto& bus = scene.Top.Add<MessageComponent>();
    auto& panel = scene.Top.AddChild("Panel").Add<Panel>();
    const MessageReceiver count = [&] { ++panel.Messages; };

    panel.RegisterUIMessageReceiver("UpdateDiamond", count);
    panel.RegisterUIMessageReceiver("UpdateDiamond", count);
    bus.SendUIMessage("UpdateDiamond", 5.0);
    EXPECT_EQ(panel.Messages, 2);
    // The same receiver was entered twice; one removal takes out one entry, so the next message
    // adds 1.
    panel.RemoveUIMessageReceiver("UpdateDiamond", count);
    panel.SendUIMessage("UpdateDiamond");
    EXPECT_EQ(panel.Messages, 3);
    panel.Release();
    panel.Release();
    bus.SendUIMessage("UpdateDiamond");
    EXPECT_EQ(panel.Messages, 3);

    panel.RegisterUIMessageReceiver("UpdateDiamond", count);
    panel.Owner().Destroy();
    bus.SendUIMessage("UpdateDiamond"); // before the end of the frame frees it
    EXPECT_EQ(panel.Messages, 3);
}

TEST(MessageComponent, WhatReceiversChangeCountsFromTheNextMessageOn) {
    TestScene scene;
    auto& bus = scene.Top.Add<MessageComponent>();
    std::string heard;
    bus.RegisterUIMessageReceiver("Name", [&](const std::any& userData) {
        heard += std::any_cast<std::string>(userData);
        bus.RegisterUIMessageReceiver("Name", [&] { heard += "!"; });
    });
    // A std::string on purpose: any_cast wants the exact type and throws on another.
    bus.SendUIMessage("Name", std::string("a"));
    EXPECT_EQ(heard, "a");
    // Calls the first receiver and the one it added during the first message; the one it adds now
    // waits for the next.
    bus.SendUIMessage("Name", std::string("b"));
    EXPECT_EQ(heard, "ab!");
    bus.SendUIMessage("Nobody hears this");
}

} // namespace KorvaneFramework::Runtime
