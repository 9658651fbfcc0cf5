/*
 * Runs queued jobs on threads that are started on demand, up to Most. Add queues a job under Lock
 * and wakes a thread; Run, the loop of each thread, takes jobs from the front and does them with
 * the lock open. Threads then wait for more until the Worker is destroyed.
 */
#include "engine/core/Worker.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace Engine {

struct Worker::Jobs {
    std::mutex Lock;
    std::condition_variable_any Added;
    std::deque<std::function<void()>> Waiting;
    int Idle = 0;
    size_t Most;
    // Declared last so that it is destroyed first: the threads are told to stop and joined while
    // the lock and the queue still exist.
    std::vector<std::jthread> Threads; // begun as they are needed

    void Run(std::stop_token stop) {
        std::unique_lock lock(Lock);
        while (true) {
            ++Idle;
            const bool hasJob = Added.wait(lock, stop, [this] { return !Waiting.empty(); });
            --Idle;
            // The wait returns true when jobs are left even though a stop was requested, hence the
            // second test.
            if (!hasJob || stop.stop_requested()) return;
            std::function<void()> job = std::move(Waiting.front());
            Waiting.pop_front();
            lock.unlock();
            job();
            job = nullptr; // what it holds may only go while the lock is open
            lock.lock();
        }
    }
};

Worker::Worker(int threads) : m_Jobs(new Jobs{.Most = static_cast<size_t>(threads)}) {}
Worker::~Worker() = default;

void Worker::Add(std::function<void()> job) {
    std::scoped_lock lock(m_Jobs->Lock);
    m_Jobs->Waiting.push_back(std::move(job));
    // Idle still counts threads that were notified but haven't woken. With one idle thread, a
    // second job added at once makes 2 > 1 and starts another thread.
    if (static_cast<int>(m_Jobs->Waiting.size()) > m_Jobs->Idle && m_Jobs->Threads.size() < m_Jobs->Most)
        m_Jobs->Threads.emplace_back([jobs = m_Jobs.get()](std::stop_token stop) { jobs->Run(std::move(stop)); });
    m_Jobs->Added.notify_one();
}

} // namespace Engine
