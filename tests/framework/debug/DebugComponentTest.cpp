/*
 * Checks the debug component from the player's side: which builds get a console, how frames per
 * second are counted, what the journal keeps, and when the log is uploaded. Tests start the
 * component through the fixture, which sets the kind of build first and then runs frames so that
 * the component is set up. Log lines and server replies reach it through the main-thread queue, so
 * a test has to call Deliver before it looks at their effect.
 */
#include "framework/debug/DebugComponent.h"

#include "engine/app/MainThread.h"
#include "engine/net/LoopbackServer.h"
#include "engine/ui/TestCanvas.h"
#include "framework/PlayerFolder.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/debug/Log.h"
#include "framework/net/ServerComponent.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {
namespace {

using Engine::RunFrames;

// Waits for the work announced to the main thread, then runs it there.
void Deliver() {
    Engine::MainThread::WaitForExpected();
    Engine::MainThread::Run();
}

struct Debugging : testing::Test {
    Engine::PlayerFolder Player;
    Engine::TestCanvas Canvas;
    // The configuration is global, so the fixture keeps a copy and its destructor puts it back.
    BuildConfiguration Build = BuildConfiguration::Instance();

    ~Debugging() override { BuildConfiguration::SetInstance(Build); }
    DebugComponent& Start(bool isTest) {
        BuildConfiguration::SetInstance({.BuildForTest = isTest});
        auto& debugger = Canvas.Top.AddChild("Service").Add<DebugComponent>();
        RunFrames();
        return debugger;
    }
};

TEST_F(Debugging, OnlyATestBuildHasAConsole) {
    DebugComponent& ordinary = Start(false);
    // An ordinary build accepts the call but makes no button, so the same game code works in both
    // builds.
    ordinary.AddDebugButton("Win", [] { FAIL(); });
    EXPECT_FALSE(ordinary.Console || ordinary.GetWaterMark());
    EXPECT_TRUE(ordinary.Owner().Children().empty());
    ordinary.Owner().Destroy();
    RunFrames();

    DebugComponent& test = Start(true);
    EXPECT_TRUE(test.GetWaterMark());
    int wins = 0;
    test.AddDebugButton("Win", [&] { ++wins; });
    test.Owner().Find("Debug/Open")->Get<Engine::Button>()->Invoke();
    ASSERT_TRUE(test.Console->Owner().IsActive());
    // The button is found by its path below the page's parent, and its last part is the name given
    // to AddDebugButton.
    test.Console->ButtonPage->Parent()->Find<Engine::Button>("设置/Viewport/Content/Win")->Invoke();
    EXPECT_EQ(wins, 1);
}

TEST(FpsCounter, CountsAnewAfterAChange) {
    FpsCounter counter(0.5f);
    // Ten frames of 0.05 s fill the interval: 10 / 0.5 = 20. The tolerance leaves room for
    // rounding at the interval's edge.
    for (int i = 0; i < 10; ++i) counter.Update(0.05f);
    EXPECT_NEAR(counter.CurrentFps(), 20, 2.1f);
    counter.SetUpdateInterval(0.1f);
    // A new interval discards the old result until new frames are counted.
    EXPECT_EQ(counter.CurrentFps(), 0);
    counter.Update(0.1f);
    EXPECT_NEAR(counter.CurrentFps(), 10, 0.01f);
    counter.Reset();
    EXPECT_EQ(counter.CurrentFps(), 0);
    // An interval of zero is refused and the previous 0.1 stays.
    counter.SetUpdateInterval(0);
    EXPECT_EQ(counter.UpdateInterval(), 0.1f) << "nothing is counted in no time";
    // 0.02 s is far less than the interval, yet after a reset the first frame gives 1 / 0.02 = 50
    // at once.
    counter.Update(0.02f);
    EXPECT_NEAR(counter.CurrentFps(), 50, 0.01f) << "the first frame tells something already";
}

TEST_F(Debugging, RemembersTheLastLinesAndHowManyErrorsThereWere) {
    DebugComponent& debugger = Start(false);
    // A warning alone doesn't make HasLog true; an error does.
    Log::Warning("no error");
    Deliver();
    EXPECT_FALSE(debugger.HasLog());
    Log::Error("the first");
    // As many lines as the journal holds push the error line out, but HasLog must still remember
    // it.
    for (size_t i = 0; i < DebugComponent::MostLines; ++i) Engine::EngineLog::Info("more");
    Deliver();
    EXPECT_EQ(debugger.Journal().size(), DebugComponent::MostLines);
    EXPECT_EQ(debugger.Journal().front().find("the first"), std::string::npos);
    debugger.SaveLog();
    debugger.Owner().Destroy();
    RunFrames();

    // A new component reads back both the lines and the error state that its predecessor saved.
    DebugComponent& next = Start(false);
    EXPECT_TRUE(next.HasLog());
    EXPECT_EQ(next.Journal().size(), DebugComponent::MostLines);
    next.ClearLog();
    EXPECT_FALSE(next.HasLog());
}

TEST_F(Debugging, SendsTheLogOnlyToAServerThatIsSet) {
    std::vector<std::string> received;
    const Engine::LoopbackServer server([&](const std::string& request) {
        received.push_back(request);
        return Engine::LoopbackServer::Ok("");
    });
    auto& service = Canvas.Top.AddChild("Server").Add<ServerComponent>();
    DebugComponent& debugger = Start(false);
    Log::Info("what happened");
    Deliver();
    int sent = 0;
    const auto upload = [&] {
        // The slash is dropped first and the rest is then cut to 20 characters, counted as
        // characters and not as UTF-8 bytes.
        debugger.UploadLog("P7", "丧尸/走进了墙里，再也没有出来过，我等了很久很久", [&] { ++sent; });
        Deliver();
    };
    // Without an address nothing is sent and the callback stays silent, which is why sent is 1 and
    // not 2 after the second upload.
    upload();
    EXPECT_TRUE(received.empty());

    service.LogUrl = server.Address();
    upload();
    EXPECT_EQ(sent, 1);
    ASSERT_EQ(received.size(), 1u);
    EXPECT_NE(received[0].find("what happened"), std::string::npos);
    EXPECT_NE(received[0].find("\r\n\r\n丧尸走进了墙里，再也没有出来过，我等了很\r\n"), std::string::npos);
}

} // namespace
} // namespace KorvaneFramework::Runtime
