/*
 * Rumbles with the first haptic device, which is opened once at first use and kept. If none opens,
 * CanVibrate is false and Vibrate does nothing.
 */
#include "engine/app/Platform.h"

#include <SDL.h>

namespace Engine {
namespace {

SDL_Haptic* Motor() {
    static SDL_Haptic* const motor = [] {
        if (SDL_InitSubSystem(SDL_INIT_HAPTIC) != 0) return static_cast<SDL_Haptic*>(nullptr);
        SDL_Haptic* first = SDL_HapticOpen(0);
        if (first) SDL_HapticRumbleInit(first);
        return first;
    }();
    return motor;
}

} // namespace

bool Platform::CanVibrate() { return Motor(); }

void Platform::Vibrate(float seconds) {
    // SDL wants milliseconds.
    if (Motor()) SDL_HapticRumblePlay(Motor(), 1, static_cast<Uint32>(seconds * 1000));
}

} // namespace Engine
