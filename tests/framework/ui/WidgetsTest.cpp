/*
 * Puts widgets on a test canvas, taps them or lets frames pass, and then looks at the objects and
 * sounds they have made. Frames stand for time, about 32 to the second, so many counts are chosen
 * to fall just before or after a limit. Time::Scale, the link opener and the safe area are shared,
 * so the tests that change them set them back.
 */
#include "engine/app/MainThread.h"
#include "engine/app/Platform.h"
#include "engine/ui/Button.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "framework/audio/AudioComponent.h"
#include "framework/ui/ClickHandler.h"
#include "framework/ui/DialogComponent.h"
#include "framework/ui/Hyperlink.h"
#include "framework/ui/SplashComponent.h"
#include "framework/ui/Tab.h"
#include "framework/ui/ToastComponent.h"
#include "framework/ui/UIAdapter.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {
namespace {

using Engine::RunFrames;

struct Widgets : testing::Test {
    Engine::TestCanvas Canvas;
};

TEST_F(Widgets, AToastIsThereOnceForASecond) {
    auto& toasts = Canvas.Top.AddChild("Service").Add<ToastComponent>();
    const auto shown = [&] {
        std::string texts;
        for (const auto* text : toasts.Owner().GetAllInChildren<Engine::Text>()) texts += text->Content + " ";
        return texts;
    };
    toasts.MakeText("Saved");
    toasts.MakeText("Saved");
    RunFrames(16);
    toasts.MakeText("Sent");
    EXPECT_EQ(shown(), "Saved Sent ");
    // "Saved" is now 34 frames old, more than a second, but "Sent" only 18. Its repetition had not
    // added a second toast, and once gone it may be shown again.
    RunFrames(18);
    EXPECT_EQ(shown(), "Sent ");
    toasts.MakeText("Sent");
    toasts.MakeText("Saved");
    EXPECT_EQ(shown(), "Sent Saved ");
}

TEST_F(Widgets, WaitingCountsRealTime) {
    auto& toasts = Canvas.Top.AddChild("Service").Add<ToastComponent>();
    const Engine::Object& waiting = *toasts.Owner().Find("Toasts/Waiting");
    toasts.StopWaiting();
    // Game time stands still, yet the wait of 1 s must end between frame 30 and frame 34.
    Engine::Time::Scale = 0;
    toasts.StartWaiting(1);
    RunFrames(30);
    EXPECT_TRUE(waiting.IsActive());
    RunFrames(4);
    EXPECT_FALSE(waiting.IsActive());
    Engine::Time::Scale = 1;
}

TEST_F(Widgets, ABoxHasAButtonForEachLabelAndClosesWithTheFirstTap) {
    using enum DialogResult;
    Canvas.Top.AddChild("Toasts").Add<ToastComponent>();
    auto& boxes = Canvas.Top.AddChild("Service").Add<DialogComponent>();
    const auto buttons = [&] { return Canvas.Top.GetAllInChildren<Engine::Button>(); };
    std::vector<DialogResult> answers;
    // Three results are allowed but only two labels given, so there are two buttons, of which the
    // second answers Yes.
    boxes.Show("Sure?", "Nobody will know.", Yes | No | Cancel, [&](auto answer) { answers.push_back(answer); },
               {"Back", "Do it"});
    ASSERT_EQ(buttons().size(), 2u);
    EXPECT_EQ(buttons()[1]->Owner().Find<Engine::Text>("Text")->Content, "Do it");
    buttons()[1]->Invoke();
    RunFrames();
    EXPECT_EQ(answers, std::vector{Yes});
    EXPECT_TRUE(buttons().empty());
}

TEST_F(Widgets, TheSplashStaysUntilBothItsAnimationAndTheGameAreReady) {
    for (const bool gameIsFirst : {true, false}) {
        auto& splash = Canvas.Top.AddChild("Service").Add<SplashComponent>();
        int hidden = 0;
        const auto count = [&] { ++hidden; };
        splash.AddHideEvent(&splash, count);
        // If the game is ready first, the splash goes by itself between frame 50 and frame 70.
        // Otherwise it stays until the call below.
        if (gameIsFirst) splash.HideSplash();
        RunFrames(50);
        EXPECT_FALSE(splash.IsHide());
        RunFrames(20);
        EXPECT_EQ(splash.IsHide(), gameIsFirst);
        splash.HideSplash();
        EXPECT_TRUE(splash.IsHide());
        EXPECT_EQ(hidden, 1);
        // Whoever registers after the splash has gone is called at once. The repeated HideSplash()
        // above called nobody a second time.
        splash.AddHideEvent(&splash, count);
        EXPECT_EQ(hidden, 2);
        splash.Owner().Destroy();
        RunFrames();
    }
}

TEST_F(Widgets, EveryButtonIsHeardOnceUnlessItIsLocked) {
    auto& audio = Canvas.Top.AddChild("Service").Add<AudioComponent>();
    const auto sounds = [&] { return Canvas.Top.Find("Service/UISound")->Children().size(); };
    const auto tap = [&] {
        Canvas.Tap({100, 100});
        RunFrames();
        Engine::MainThread::WaitForExpected();
        Engine::MainThread::Run();
    };
    Engine::Object& button = Canvas.Add("Button", {0, 0, 200, 200});
    auto& control = button.Add<Engine::Button>();
    control.Interactable = false;
    tap();
    EXPECT_EQ(sounds(), 0);
    control.Interactable = true;
    tap();
    EXPECT_EQ(sounds(), 1) << "one that says nothing itself clicks";
    // Gives the first click time to end, so that the next count starts from none.
    RunFrames(60);
    button.Add<ClickHandler>().Audio = AudioEnum::UISound_PaperBtn;
    // The handler and this listener both ask for the same sound during one tap, and only one may
    // play.
    control.Clicked.Add(&audio, [&] { audio.PlayUISound(AudioEnum::UISound_PaperBtn); });
    tap();
    EXPECT_EQ(sounds(), 1) << "two in one frame would only be louder";
}

TEST_F(Widgets, TabsFillTheirPagesWhenTheyComeUp) {
    // The tree is built outside of the scene and adopted as a whole, so the tab already has its
    // toggle when it comes in. The inactive button is the template for the tabs to be added.
    auto tree = Engine::Object::Prepare("Tabs");
    Engine::Object& button = tree->AddChild("Tab");
    button.Add<Engine::Image>();
    button.AddChild("Label").Add<Engine::Text>();
    auto& tabs = tree->Add<Tab>();
    tabs.Toggle = &button.Add<Engine::Toggle>();
    button.SetActive(false);
    tree->Add<Engine::ToggleGroup>();
    Canvas.Top.Adopt(std::move(tree));

    std::string shown;
    int changes = 0;
    tabs.CustomSelectChanged = [&](Engine::Toggle&, bool) { ++changes; };
    Engine::Object& pages = Canvas.Add("Pages", {0, 0, 100, 100});
    // Each page notes its name when it is filled, with a plus if it has been shown before.
    for (const char* label : {"a", "b"})
        tabs.AddTab(label, pages.AddChild(label), [&shown](const Engine::Object& page, bool hasShown) {
            shown += page.Name + (hasShown ? "+" : "");
        });
    // Hands out the notes made since the last look and empties them. The first call also returns
    // "a", because the first tab comes up as soon as it is added.
    const auto open = [&](const char* label) {
        tabs.Owner().Find<Engine::Toggle>(label)->SetOn(true);
        return std::exchange(shown, "");
    };
    EXPECT_EQ(open("b"), "ab");
    EXPECT_EQ(changes, 3) << "a on, then b on and a off";
    EXPECT_EQ(open("a"), "a+");
    // A reset forgets which pages were shown. Refreshing fills pages without counting them as
    // seen, so none of the notes from here on has a plus.
    tabs.ResetAllTab();
    EXPECT_EQ(open("b"), "b");
    tabs.RefreshAllTab();
    EXPECT_EQ(std::exchange(shown, ""), "ab");
    tabs.RefreshEnableTab();
    EXPECT_EQ(std::exchange(shown, ""), "b");
    EXPECT_EQ(open("a"), "a") << "not seen since all were reset";
    tabs.Clear();
    RunFrames();
    EXPECT_TRUE(pages.Children().empty());
    EXPECT_EQ(tabs.Owner().Children().size(), 1) << "the template stays";
}

TEST_F(Widgets, ALinkOpensItsPage) {
    // Static, so that the opener can reach it without a capture.
    static std::string opened;
    Engine::Platform::LinkOpener = [](const std::string& address) { return !(opened = address).empty(); };
    Canvas.Add("Link", {0, 0, 200, 200}).Add<Hyperlink>().Url = "https://example.org/";
    Canvas.Tap({100, 100});
    Engine::Platform::LinkOpener = nullptr;
    EXPECT_EQ(opened, "https://example.org/");
}

TEST_F(Widgets, KeepBelowTheNotch) {
    Engine::Screen::SetSafeAreaTop(100);
    Engine::Object& panel = Canvas.Add("Panel", {});
    panel.Rectangle->Stretch();
    panel.Add<UIAdapter>();
    RunFrames();
    Engine::Screen::SetSafeAreaTop(0);
    // The height of 1920 less the 100 at the top. The safe area is already back at 0, but no frame
    // has run since to change the panel.
    EXPECT_EQ(panel.Rectangle->Size(), (Engine::Float2{1080, 1820}));
}

} // namespace
} // namespace KorvaneFramework::Runtime
