/*
 * Drives the main-thread queue by hand to check three promises: actions from other threads run in
 * the next frame, delays follow scaled game time, and background actions may start further ones
 * within the thread limit. The helper advances time, runs the main thread and then steps the scene
 * loop, so a test decides exactly how many frames pass.
 */
#include "framework/core/Loom.h"

#include "engine/app/MainThread.h"
#include "engine/scene/Frames.h"

#include <atomic>
#include <gtest/gtest.h>
#include <thread>

namespace KorvaneFramework::Runtime {

// Time scale and the Loom outlive a test, so the destructor resets both, even when a test ends
// early.
struct Frames {
    ~Frames() {
        Engine::Time::Scale = 1;
        Loom::Instance().Owner().Destroy();
        Engine::SceneLoop::EndOfFrame();
    }
    void Run(int count) {
        while (count-- > 0) {
            // 1/32 is exact in binary, so sixteen steps add up to exactly 0.5.
            Engine::Time::Advance(1.0f / 32);
            Engine::MainThread::Run();
            Engine::SceneLoop::Begin();
            Engine::SceneLoop::Routines();
            Engine::SceneLoop::EndOfFrame();
        }
    }
};

TEST(Loom, RunsActionsOfOtherThreadsInTheNextFrameThoughOneFails) {
    Frames frames;
    std::string ran;
    std::thread([&] {
        Loom::QueueOnMainThread([&] { ran += "a"; });
        Loom::QueueOnMainThread([] { throw std::runtime_error("no reward"); });
        Loom::QueueOnMainThread([&] { ran += "b"; });
    }).join();
    EXPECT_EQ(ran, "");
    frames.Run(1);
    EXPECT_EQ(ran, "ab");
}

TEST(Loom, DelaysCountGameTime) {
    Frames frames;
    int ran = 0;
    Loom::QueueOnMainThread([&] { ++ran; }, 0.5f);
    // 8 frames make 0.25 s, 32 at scale 0 add nothing, 7 more reach 0.46875, and the last one
    // reaches 0.5.
    frames.Run(8);
    Engine::Time::Scale = 0;
    frames.Run(32);
    Engine::Time::Scale = 1;
    frames.Run(7);
    EXPECT_EQ(ran, 0);
    frames.Run(1);
    EXPECT_EQ(ran, 1);
}

TEST(Loom, ActionsMayQueueMoreThanRunAtOnce) {
    std::atomic<int> running = 0, most = 0, done = 0;
    const auto work = [&] {
        // Raises the maximum without a lock: a failed exchange reloads "before", and the loop ends
        // once the stored value is no smaller than ours.
        int now = ++running, before = most;
        while (now > before && !most.compare_exchange_weak(before, now)) {
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        --running;
        ++done;
    };
    // Ten actions queue two more each and do one themselves, 30 in all, while they still occupy
    // their threads.
    for (int i = 0; i < 10; ++i)
        Loom::RunAsync([&] {
            Loom::RunAsync(work);
            Loom::RunAsync(work);
            work();
        });
    while (done < 30) std::this_thread::yield();
    EXPECT_LE(most, Loom::maxThreads);
    EXPECT_GT(most, 1);
}

} // namespace KorvaneFramework::Runtime
