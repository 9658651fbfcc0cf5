/*
 * Brings actions to the main thread, at once or after a delay, and sends others to worker threads.
 */
#include "framework/core/Loom.h"

#include "engine/app/MainThread.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/Worker.h"

namespace KorvaneFramework::Runtime {
namespace {

// The action is taken by value: the coroutine keeps its copy across the wait, where a reference
// would dangle.
Engine::Routine RunLater(std::function<void()> action, float time) {
    co_await Engine::Seconds(time);
    action();
}

} // namespace

void Loom::QueueOnMainThread(std::function<void()> action, float time) {
    if (time == 0) return Engine::MainThread::Post(std::move(action));
    Engine::MainThread::Post([=] {
        // The wait starts a frame late, so that frame's time is taken off: 2 seconds after a frame
        // of 0.1 leave 1.9.
        const float passed = Engine::Time::Delta(); // since the frame in which it was queued
        Instance().Start(RunLater(action, time - passed));
    });
}

void Loom::RunAsync(std::function<void()> action) {
    static Engine::Worker& workers = *new Engine::Worker(maxThreads); // still used when the program ends
    workers.Add([action = std::move(action)] { Engine::Guard("action on a thread", action); });
}

} // namespace KorvaneFramework::Runtime
