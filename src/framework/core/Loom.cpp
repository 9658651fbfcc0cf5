#include "framework/core/Loom.h"

#include "engine/app/MainThread.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace KorvaneFramework::Runtime {
namespace {

Engine::Routine RunLater(std::function<void()> action, float time) {
    co_await Engine::Seconds(time);
    action();
}

struct Workers {
    std::mutex Lock;
    std::condition_variable HasWork;
    std::deque<std::function<void()>> Actions;
    int Idle = 0, Count = 0;

    void Run() {
        std::unique_lock lock(Lock);
        while (true) {
            ++Idle;
            HasWork.wait(lock, [this] { return !Actions.empty(); });
            --Idle;
            const auto action = std::move(Actions.front());
            Actions.pop_front();
            lock.unlock();
            Engine::Guard("action on a thread", action);
            lock.lock();
        }
    }
};

} // namespace

void Loom::QueueOnMainThread(std::function<void()> action, float time) {
    if (time == 0) return Engine::MainThread::Post(std::move(action));
    Engine::MainThread::Post([=] {
        const float passed = Engine::Time::Delta(); // since the frame in which it was queued
        Instance().Start(RunLater(action, time - passed));
    });
}

void Loom::RunAsync(std::function<void()> action) {
    static Workers& workers = *new Workers; // still used when the program ends
    std::scoped_lock lock(workers.Lock);
    workers.Actions.push_back(std::move(action));
    if (static_cast<int>(workers.Actions.size()) > workers.Idle && workers.Count < maxThreads) {
        ++workers.Count;
        std::thread([] { workers.Run(); }).detach();
    }
    workers.HasWork.notify_one();
}

} // namespace KorvaneFramework::Runtime
