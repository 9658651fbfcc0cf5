/*
 * Hands made-up SDL events to TakeEvent and checks what the rest of the engine notices. Mouse and
 * finger events must turn into touches in canvas units, and window events into focus and pause
 * calls on the components of a scene. Long gaps in the clock are fed straight to
 * Application::NoticeSleep. The order in which calls arrive is part of what is checked, so a
 * listener writes them all into one string.
 */
#include "engine/app/WindowEvents.h"

#include "engine/app/Application.h"
#include "engine/app/Screen.h"
#include "engine/core/Time.h"
#include "engine/scene/Frames.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputField.h"

#include <SDL.h>
#include <gtest/gtest.h>

namespace Engine {
namespace {

struct Listener : Component {
    std::string Heard;
    void OnPause(bool paused) override { Heard += paused ? "pause " : "resume "; }
    void OnFocus(bool focused) override { Heard += focused ? "focus " : "blur "; }
};

// The window is taken to be 270 by 480 here, half of the pixels set on Screen, so mouse positions
// and pixels can't be mixed up unnoticed.
void Push(const SDL_Event& event) { TakeEvent(event, {270, 480}); }
void Push(SDL_EventType type, SDL_FingerID finger, Float2 at) {
    SDL_Event event{.type = static_cast<Uint32>(type)};
    // All members of SDL_Event share their storage, so this assignment overwrites the type set
    // above and has to bring it along.
    event.tfinger = {.type = event.type, .fingerId = finger, .x = at.X, .y = at.Y};
    Push(event);
}
void Push(SDL_WindowEventID what) {
    SDL_Event event{.type = SDL_WINDOWEVENT};
    event.window.event = static_cast<Uint8>(what);
    Push(event);
}

// Gives each touch as "pointer:x,y ", in the order EventSystem holds them, rounded so that small
// float errors don't matter.
std::string Touches() {
    std::string text;
    for (const auto& touch : EventSystem::Touches())
        text += std::to_string(touch.Pointer) + ":" + std::to_string(std::lround(touch.Position.X)) + "," +
                std::to_string(std::lround(touch.Position.Y)) + " ";
    return text;
}

TEST(WindowEvents, MouseAndFingersTouchTheCanvas) {
    Screen::SetPixels({540, 960});
    SDL_Event mouse{.type = SDL_MOUSEBUTTONDOWN};
    mouse.button.button = SDL_BUTTON_LEFT;
    mouse.button.x = 27;
    mouse.button.y = 48;
    Push(mouse);
    // The mouse is pointer 0. It is a tenth of the window from the left and from the top; on a
    // canvas of 1080 by 1920 counted from below that is 108 and 1920 - 192 = 1728.
    EXPECT_EQ(Touches(), "0:108,1728 ");
    mouse.type = mouse.button.type = SDL_MOUSEBUTTONUP;
    Push(mouse);

    // Fingers come as fractions of the window from its top. SDL's ids are mapped to the lowest
    // free number from 1 on: 901 gets the 1 that 700 gave back, and stands behind the older touch
    // 2.
    Push(SDL_FINGERDOWN, 700, {0.5f, 0.5f});
    Push(SDL_FINGERDOWN, 900, {0, 1});
    Push(SDL_FINGERMOTION, 900, {0.25f, 0.75f});
    EXPECT_EQ(Touches(), "1:540,960 2:270,480 ");
    Push(SDL_FINGERUP, 700, {0.5f, 0.5f});
    Push(SDL_FINGERDOWN, 901, {0, 0});
    EXPECT_EQ(Touches(), "2:270,480 1:0,1920 ");
    Push(SDL_FINGERUP, 900, {0, 0});
    Push(SDL_FINGERUP, 901, {0, 0});
    EXPECT_EQ(Touches(), "");
}

TEST(WindowEvents, LeavingTheWindowPausesOnce) {
    TestScene scene;
    Listener& listener = scene.Top.Add<Listener>();
    RunFrames();
    Push(SDL_WINDOWEVENT_FOCUS_LOST);
    // The game is already paused by the lost focus, so minimizing must add nothing.
    Push(SDL_WINDOWEVENT_MINIMIZED);
    EXPECT_TRUE(Application::IsInBackground());
    Push(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(listener.Heard, "blur pause resume focus ");
}

TEST(WindowEvents, ALaptopsClockTellsThatItSlept) {
    constexpr int64_t second = 10'000'000;
    TestScene scene;
    Listener& listener = scene.Top.Add<Listener>();
    RunFrames();
    Application::PlayerIsBack.Add(&listener, [&] { listener.Heard += "back "; });
    int64_t now = Time::UtcTicks();
    // Moves the clock on from where the last call left it, and returns only what was heard since
    // then.
    const auto heardAfter = [&](int64_t seconds) {
        Application::NoticeSleep(now += seconds * second);
        return std::exchange(listener.Heard, {});
    };
    // Gives the later calls a first reading to compare with.
    Application::NoticeSleep(now);
    EXPECT_EQ(heardAfter(2), "") << "a slow frame";
    EXPECT_EQ(heardAfter(3600), "focus back ");
    EXPECT_EQ(heardAfter(-3600), "") << "the clock was set";
    Push(SDL_WINDOWEVENT_FOCUS_LOST);
    // Away for an hour with the focus lost; what was heard is thrown away. The next hour is
    // noticed just after the focus came back, and must not bring another "focus back ".
    heardAfter(3600);
    Push(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(heardAfter(3600), "resume focus ") << "he was away, and that is known";
}

TEST(WindowEvents, ClosingTheWindowKeepsWhatIsBeingWritten) {
    TestScene scene;
    Listener& listener = scene.Top.Add<Listener>();
    InputField& field = scene.Top.AddChild("Field").Add<InputField>();
    field.Ended.Add(&field, [&](const std::string& text) { listener.Heard += text + " "; });
    RunFrames();
    EventSystem::Select(&field.Owner());
    EventSystem::Type("Nightmob");
    // Runs in the child process. EXPECT_EXIT compares only the exit code and stderr, so the record
    // is printed there, and _Exit leaves without running destructors.
    const auto close = [&] {
        Push(SDL_Event{.type = SDL_QUIT});
        std::cerr << listener.Heard;
        std::_Exit(0);
    };
    // In a process of its own, since a game that has quit stays so. The pause saves.
    EXPECT_EXIT(close(), testing::ExitedWithCode(0), "Nightmob blur pause ");
}

} // namespace
} // namespace Engine
