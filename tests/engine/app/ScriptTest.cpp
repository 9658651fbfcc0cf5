/*
 * Plays short command texts through Script against a small canvas built for each test, and checks
 * what the player's touches set off. The tests place buttons, texts and fields by plain
 * rectangles, let the buttons append to a string, and run commands through one helper that returns
 * whatever went to stderr. An empty answer means the commands came to their end. Order matters on
 * the canvas: what is added later lies on top and can cover what was added before.
 */
#include "engine/app/Script.h"

#include "engine/draw/Device.h"
#include "engine/scene/Frames.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"

#include <gtest/gtest.h>

#include <sstream>

namespace Engine {
namespace {

struct ScriptTest : testing::Test {
    TestScene Scene;
    // Needs Scene, so it must stay declared after it. The name hides the component type inside
    // this struct, which is why the constructor writes Engine::Canvas.
    Object& Canvas = Scene.Top.AddChild("Canvas");

    ScriptTest() {
        Device::StartHidden();
        Canvas.Add<Engine::Canvas>();
    }
    // With anchors and pivot all at 0,0, AnchoredPosition is the lower left corner counted from
    // the parent's, and SizeDelta is the plain size. So {100, 300, 200, 100} covers 100 to 300
    // across and 300 to 400 upwards.
    template <class T> T& Add(Object& parent, const char* name, Rect place) {
        Object& object = parent.AddChild(name);
        T& added = object.Add<T>();
        RectTransform& rect = object.GetOrAdd<RectTransform>();
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = {0, 0};
        rect.AnchoredPosition = place.Min();
        rect.SizeDelta = place.Size();
        return added;
    }
    Button& AddButton(Object& parent, const char* name, Rect place) {
        return Add<Image>(parent, name, place).Owner().template Add<Button>();
    }

    // What it prints when it fails; nothing when it comes to its end.
    std::string Play(const std::string& commands) {
        std::istringstream lines(commands);
        testing::internal::CaptureStderr();
        const bool done = Script(lines, "play").Run();
        const std::string errors = testing::internal::GetCapturedStderr();
        // Ties the two signs of failure together: Run returns false exactly when something was
        // printed.
        EXPECT_EQ(done, errors.empty());
        return errors;
    }
};

TEST_F(ScriptTest, TouchesWhatThePlayerWouldTouch) {
    std::string heard;
    Button& plain = AddButton(Canvas, "Ok", {100, 100, 200, 100});
    Button& hidden = AddButton(Canvas, "Under", {100, 300, 200, 100});
    plain.Clicked.Add(nullptr, [&] { heard += "ok "; });
    hidden.Clicked.Add(nullptr, [&] { heard += "under "; });
    Add<Text>(plain.Owner(), "Label", {0, 0, 200, 100}).Content = "<b>Go</b>\non";
    Text& typed = Add<Text>(Canvas, "Typed", {100, 0, 200, 100});
    typed.Content = "<i>Zo</i>\né said";
    typed.VisibleLetters = 3;
    // Covers heights 290 to 990, and so the whole of "Under", which ends at 400. "Ok" ends at 200
    // and stays free.
    Object& dialog = Add<Image>(Canvas, "Dialog box", {0, 290, 1000, 700}).Owner();
    AddButton(dialog, "Ok", {100, 500, 200, 100}).Clicked.Add(nullptr, [&] { heard += "dialog "; });
    Add<Image>(dialog, "Off", {0, 0, 50, 50}).Owner().SetActive(false);
    AddButton(Canvas, "Far", {5000, 100, 200, 100});

    // The first three taps all reach the same button: by name, through its label, and by a point
    // inside it. The texts are compared without their tags, and Typed shows three letters, with
    // the line break not counted. Since quit ends the run, the nonsense behind it is never
    // complained about.
    EXPECT_EQ(Play("tap Ok\ntap Ok/Label\ntap 110,110\ntap \"Dialog box/Ok\"\nexpect Ok Go\\non\nexpect Typed "
                   "Zo\\né\nquit\nnonsense"),
              "");
    EXPECT_EQ(heard, "ok ok ok dialog ");

    const std::pair<const char*, const char*> failures[] = {
        {"tap Under", "Under is covered by Test/Canvas/Dialog box"},
        {"tap Nothing", "Nothing isn't there"},
        {"tap Off", "Off isn't visible"},
        {"tap Far", "Far isn't visible"},
        {"tap 2000,5", "2000,5 is outside the screen"},
        {"tap world 1,1", "there is no battlefield"},
        {"until Off 0.2", "Off isn't visible"},
        {"expect Ok Stop", "Ok shows 'Go\non', not 'Stop'"},
        {"wait soon", "'soon' is no number"},
        {"wait", "something is missing"},
        {"tap Ok twice", "there is something too much: twice"},
        {"type hello", "no input field is chosen"},
        {"time 2036-12-31 24:00", "'2036-12-31 24:00' is no time"},
        {"jump", "there is no such command"},
    };
    heard.clear();
    for (const auto& [command, reason] : failures)
        EXPECT_EQ(Play(std::string("# a comment\n\n") + command + "\ntap Ok").find(reason),
                  std::string("play:3: : ").size() + std::string(command).size())
            << command;
    EXPECT_EQ(heard, "");
}

TEST_F(ScriptTest, SkipsATapThatNothingTakes) {
    int taps = 0;
    AddButton(Canvas, "Ok", {100, 100, 200, 100}).Clicked.Add(nullptr, [&] { ++taps; });
    // A try at something that isn't there is passed over without an error, while a try that finds
    // its button clicks like a tap. Hence two taps from three commands.
    EXPECT_EQ(Play("try Nothing\ntry Ok\ntap Ok"), "");
    EXPECT_EQ(taps, 2);
}

TEST_F(ScriptTest, TouchesWithTwoFingersAtOnce) {
    size_t fingers = 0;
    std::string heard;
    // The name is captured by value because the loop variable is gone by the time the button is
    // clicked.
    for (const char* name : {"Left", "Right"})
        AddButton(Canvas, name, {name[0] == 'L' ? 100.0f : 400.0f, 100, 200, 100}).Clicked.Add(nullptr, [&, name] {
            heard += name;
            fingers = std::max(fingers, EventSystem::Touches().size());
        });
    EXPECT_EQ(Play("both Left Right"), "");
    EXPECT_EQ(heard, "LeftRight");
    EXPECT_GE(fingers, 1u);
    // Given two more places, the fingers let go there. Both points lie outside both buttons, so no
    // click is added.
    EXPECT_EQ(Play("both Left Right 10,10 800,800"), "");
    EXPECT_EQ(heard, "LeftRight"); // dragged away
}

TEST_F(ScriptTest, ReadsEachNewTextOnce) {
    Text& energy = Add<Text>(Canvas, "Energy", {0, 0, 200, 100});
    energy.Content = "Energy 12";
    Text& talk = Add<Text>(Canvas, "Talk", {0, 200, 200, 100});
    talk.Content = "<b>Who</b> is it?";
    // The texts come in as parameters, which are copied into the coroutine's frame. Captures would
    // be lost with the lambda, which dies at the end of this statement.
    Routine story = [](Text* energy, Text* talk) -> Routine {
        energy->Content = "Energy 13";
        co_await Seconds(0.2f);
        talk->Content = "Nobody.";
        co_await Seconds(0.2f);
        talk->Content = "Good night.";
    }(&energy, &talk);
    testing::internal::CaptureStdout();
    EXPECT_EQ(Play("texts"), "");
    const RoutineHandle running = energy.Start(std::move(story));
    // "Nobody." has been replaced before the first texts command runs and is still printed, so
    // texts are gathered while the frames pass. "Energy 13" isn't printed, though it took the
    // place of "Energy 12". The second texts command finds nothing new.
    EXPECT_EQ(Play("wait 1\ntexts\ntexts"), "");
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "Energy 12\nWho is it?\nNobody.\nGood night.\n");
}

TEST_F(ScriptTest, TypesIntoTheChosenField) {
    InputField& field = Add<Image>(Canvas, "Name", {100, 100, 500, 100}).Owner().Add<InputField>();
    Add<Text>(field.Owner(), "Text", {0, 0, 500, 100});
    std::string submitted;
    field.Ended.Add(nullptr, [&](const std::string& text) { submitted = text; });
    // The tap chooses the field, \b takes the question mark away again, and \n submits what is
    // left.
    EXPECT_EQ(Play("tap Name\ntype Zoé?\\b\\n\nexpect Name Zoé"), "");
    EXPECT_EQ(submitted, "Zoé");
}

} // namespace
} // namespace Engine
