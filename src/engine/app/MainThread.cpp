/*
 * Collects callbacks from any thread in one locked queue, and runs them in the order of their
 * places when Run is called. Post takes a place and fills it at once, while Expect takes one early
 * and Deliver fills it later. WaitForExpected blocks until every place taken that way has been
 * filled.
 */
#include "engine/app/MainThread.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <vector>

namespace Engine {
namespace {

struct Entry {
    MainThread::Place Place;
    std::function<void()> Callback;
};

struct Queue {
    std::mutex Lock;
    std::condition_variable Delivered;
    MainThread::Place LastPlace = 0;
    // Places taken by Expect and not delivered yet. One that is never delivered keeps
    // WaitForExpected waiting forever.
    int Expected = 0;
    std::vector<Entry> Entries;
};

Queue& Shared() {
    static Queue& queue = *new Queue; // outlives every worker that may still post
    return queue;
}

} // namespace

void MainThread::Post(std::function<void()> callback) {
    Queue& queue = Shared();
    std::scoped_lock lock(queue.Lock);
    queue.Entries.push_back({++queue.LastPlace, std::move(callback)});
}

void MainThread::Post(Ref<const Tracked> owner, std::function<void()> callback) {
    Post([owner = std::move(owner), callback = std::move(callback)] {
        if (owner) callback();
    });
}

MainThread::Place MainThread::Expect() {
    Queue& queue = Shared();
    std::scoped_lock lock(queue.Lock);
    ++queue.Expected;
    return ++queue.LastPlace;
}

void MainThread::Deliver(Place place, std::function<void()> callback) {
    Queue& queue = Shared();
    std::scoped_lock lock(queue.Lock);
    queue.Entries.push_back({place, std::move(callback)});
    --queue.Expected;
    queue.Delivered.notify_all();
}

void MainThread::Run() {
    Queue& queue = Shared();
    std::vector<Entry> entries;
    {
        // The lock is held for the swap only. Callbacks run without it, so they may post again,
        // and what they post waits for the next Run.
        std::scoped_lock lock(queue.Lock);
        entries.swap(queue.Entries);
    }
    // Entries lie in the order of delivery: places 1 and 2 that were delivered as 2, 1 still run
    // as 1, 2.
    std::sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) { return a.Place < b.Place; });
    for (const Entry& entry : entries) Guard("callback on the main thread", entry.Callback);
}

void MainThread::WaitForExpected() {
    Queue& queue = Shared();
    std::unique_lock lock(queue.Lock);
    queue.Delivered.wait(lock, [&] { return queue.Expected == 0; });
}

} // namespace Engine
