/*
 * Sorts SDL events by type and passes them on to EventSystem and Application; types not listed are
 * ignored. Positions of mouse and fingers become canvas units, counted from the lower left corner,
 * on the way. The numbers of the fingers are remembered from one event to the next.
 */
#include "engine/app/WindowEvents.h"

#include "engine/app/Application.h"
#include "engine/app/Screen.h"
#include "engine/ui/EventSystem.h"

#include <SDL.h>

#include <optional>

namespace Engine {
namespace {

constexpr int Mouse = 0;

// Fingers are numbered in the order in which they touch, as the game expects it of a phone.
int PointerOf(SDL_FingerID finger, bool lifted) {
    // Place 0 belongs to finger 1, and an empty place is a free number.
    static std::vector<std::optional<SDL_FingerID>> down;
    auto place = std::find(down.begin(), down.end(), finger);
    // A new finger takes the lowest free number: when the first of two lifts, the next to touch is
    // 1 again while the other stays 2.
    if (place == down.end()) place = std::find(down.begin(), down.end(), std::nullopt);
    if (place == down.end()) place = down.emplace(place);
    *place = finger;
    const int pointer = static_cast<int>(place - down.begin()) + 1;
    // Emptied, not erased, or the fingers behind it would change their numbers while they are
    // down.
    if (lifted) place->reset();
    return pointer;
}

// From fractions of the window, counted from its upper left corner.
Float2 ToCanvas(float x, float y) { return Float2{x, 1 - y} * Screen::CanvasSize(); }

void TakeWindowEvent(int event) {
    switch (event) {
    case SDL_WINDOWEVENT_FOCUS_LOST:
    case SDL_WINDOWEVENT_HIDDEN:
    case SDL_WINDOWEVENT_MINIMIZED:
        return Application::SetInBackground(true);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        return Application::SetInBackground(false);
    }
}

// These keys send no text event, so they are typed here as the characters that a script uses for
// them.
void TakeKey(SDL_Keycode key) {
    if (key == SDLK_BACKSPACE) EventSystem::Type("\b");
    if (key == SDLK_RETURN || key == SDLK_KP_ENTER) EventSystem::Type("\n");
}

} // namespace

void TakeEvent(const SDL_Event& event, Int2 windowSize) {
    // SDL gives the mouse in the units of the window's size, which may differ from pixels, but
    // fingers as fractions already.
    const auto mouse = [windowSize](int x, int y) {
        return ToCanvas(static_cast<float>(x) / static_cast<float>(windowSize.X),
                        static_cast<float>(y) / static_cast<float>(windowSize.Y));
    };
    const SDL_MouseButtonEvent& button = event.button;
    const SDL_TouchFingerEvent& finger = event.tfinger;

    switch (event.type) {
    case SDL_QUIT:
        EventSystem::Select(nullptr);       // what was being written counts
        Application::SetInBackground(true); // which saves the progress
        return Application::Quit();
    case SDL_WINDOWEVENT:
        return TakeWindowEvent(event.window.event);
    case SDL_MOUSEMOTION:
        return EventSystem::Move(Mouse, mouse(event.motion.x, event.motion.y));
    case SDL_MOUSEBUTTONDOWN:
        if (button.button == SDL_BUTTON_LEFT) EventSystem::Press(Mouse, mouse(button.x, button.y));
        return;
    case SDL_MOUSEBUTTONUP:
        if (button.button == SDL_BUTTON_LEFT) EventSystem::Release(Mouse, mouse(button.x, button.y));
        return;
    case SDL_MOUSEWHEEL:
        // The wheel acts where the pointer was last; preciseY keeps parts of a notch.
        return EventSystem::Wheel(EventSystem::PointerPosition(), event.wheel.preciseY);
    case SDL_FINGERDOWN:
        return EventSystem::Press(PointerOf(finger.fingerId, false), ToCanvas(finger.x, finger.y));
    case SDL_FINGERMOTION:
        return EventSystem::Move(PointerOf(finger.fingerId, false), ToCanvas(finger.x, finger.y));
    case SDL_FINGERUP:
        return EventSystem::Release(PointerOf(finger.fingerId, true), ToCanvas(finger.x, finger.y));
    case SDL_TEXTINPUT:
        return EventSystem::Type(event.text.text);
    case SDL_KEYDOWN:
        return TakeKey(event.key.keysym.sym);
    }
}

} // namespace Engine
