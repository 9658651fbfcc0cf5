/*
 * Does queued jobs without threads, in slices of about 8 ms that leave the browser room between
 * them, with one call of Run pending or running as long as the queue isn't empty.
 */
#include "engine/core/Worker.h"

#include <chrono>
#include <deque>
#include <emscripten.h>

namespace Engine {

struct Worker::Jobs {
    std::deque<std::function<void()>> Waiting;

    static void Run(void* worker) {
        constexpr auto slice = std::chrono::milliseconds(8); // leaves time for a frame
        auto& waiting = static_cast<Jobs*>(worker)->Waiting;
        const auto start = std::chrono::steady_clock::now();
        while (!waiting.empty() && std::chrono::steady_clock::now() - start < slice) {
            // The job stays queued while it runs: if it adds another, the size becomes 2 and Add
            // doesn't schedule a second Run.
            waiting.front()();
            waiting.pop_front();
        }
        if (!waiting.empty()) emscripten_async_call(Run, worker, 0);
    }
};

Worker::Worker(int) : m_Jobs(std::make_unique<Jobs>()) {}
Worker::~Worker() = default; // lives as long as the page

void Worker::Add(std::function<void()> job) {
    m_Jobs->Waiting.push_back(std::move(job));
    if (m_Jobs->Waiting.size() == 1) emscripten_async_call(Jobs::Run, m_Jobs.get(), 0);
}

} // namespace Engine
