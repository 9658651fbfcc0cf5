#pragma once

#include "framework/core/MonoSingleton.h"

#include <functional>

namespace KorvaneFramework::Runtime {

// Moves work between threads. A failing action is logged and ends alone.
class Loom : public MonoSingleton<Loom> {
public:
    // From any thread. Runs in the next frame, or after so many seconds of game time.
    static void QueueOnMainThread(std::function<void()> action, float time = 0);

    // Elsewhere, as soon as fewer than maxThreads of them run.
    static constexpr int maxThreads = 8;
    static void RunAsync(std::function<void()> action);
};
REFLECT_DERIVED(Loom, Engine::Component)

} // namespace KorvaneFramework::Runtime
