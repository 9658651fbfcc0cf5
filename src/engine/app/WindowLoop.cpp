/*
 * Plays until the game quits: each round takes events, applies settings, runs a frame by the real
 * time passed and waits for the next.
 */
#include "engine/app/Application.h"
#include "engine/app/Window.h"

#include <SDL.h>

#include <chrono>
#include <thread>

namespace Engine {

using Clock = std::chrono::steady_clock;

void Window::Play() {
    Clock::time_point last = Clock::now(), next = last;
    while (!Application::HasQuit()) {
        TakeEvents();
        if (Application::IsInBackground() && !Application::RunsInBackground) {
            // Without a place to put it, the event stays queued for TakeEvents; 200 ms is the
            // longest sleep.
            SDL_WaitEventTimeout(nullptr, 200);
            // Otherwise the next frame would count the time spent away.
            last = next = Clock::now();
            continue;
        }
        ApplySettings();

        const Clock::time_point now = Clock::now();
        const bool isSeen = !(SDL_GetWindowFlags(m_Window) & SDL_WINDOW_MINIMIZED);
        Application::Frame(std::chrono::duration<float>(now - std::exchange(last, now)).count(), isSeen);
        if (isSeen) SDL_GL_SwapWindow(m_Window);

        if (isSeen && m_VerticalSync > 0) continue; // the swap has waited
        next += std::chrono::nanoseconds(1'000'000'000 / std::max(Application::FrameRate, 1));
        next = std::max(next, Clock::now()); // what took too long is not made up for
        std::this_thread::sleep_until(next);
    }
}

} // namespace Engine
