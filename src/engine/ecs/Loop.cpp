/*
 * Cuts a loop's rows into batches and runs them on one thread or, when the cost measured at the
 * site promises enough work, on several. Each batch has a thread-local context through which its
 * body records commands and reserves entities. Once all are done, the handles and logs are joined,
 * and only then is a caught failure thrown.
 */
#include "engine/ecs/Loop.h"

#include "engine/ecs/EntityStore.h"

#include <atomic>
#include <chrono>
#include <exception>
#include <memory>
#include <mutex>
#include <stdexcept>

namespace Engine {
namespace {

// Between two frames threads fall asleep, and waking them costs more than a short loop.
constexpr float WorthWaking = 250'000;
float s_SpreadFromNanoseconds = WorthWaking;

uint64_t s_LoopNumber = 1;

float Nanoseconds(std::chrono::steady_clock::duration time) {
    return std::chrono::duration<float, std::nano>(time).count();
}

} // namespace

void LoopSite::SpreadEverything(bool everything) { s_SpreadFromNanoseconds = everything ? -1 : WorthWaking; }

// Batches interleave their positions and so need no shared counter: batch 2 of 5 takes 2, 7, 12.
Entity LoopContext::ReserveEntity() { return Store->AtPosition(Batch + static_cast<size_t>(Reserved++) * BatchCount); }
uint64_t LoopContext::OrderNow() { return Current ? Current->Order : s_LoopNumber << LoopContext::BatchBits; }

void Loops::Run(LoopSite& site, int rows, Call call, const void* body, bool inOrder, int leastRows) {
    using Clock = std::chrono::steady_clock;
    if (LoopContext::Current) throw std::logic_error("a loop within a loop");
    // With 10000 rows and leastRows 32, 312 is rounded up to 320 rows, which gives 32 batches.
    const int batchRows = std::clamp((rows / 32 + leastRows - 1) / leastRows * leastRows, leastRows, 1024);
    const int batches = (rows + batchRows - 1) / batchRows;
    m_Reserved.assign(batches, 0);
    ++s_LoopNumber;

    std::mutex failureLock;
    std::exception_ptr failure;
    int failedBatch = batches;
    const auto runBatch = [&](int batch, int thread, Log& log) {
        LoopContext loop{
            &m_Store, &log.Commands, &log.DestroyCommands, s_LoopNumber << LoopContext::BatchBits | batch, thread,
            batch,    batches};
        LoopContext::Current = &loop;
        const int first = batch * batchRows;
        try {
            call(body, first, std::min(batchRows, rows - first));
        } catch (...) {
            std::scoped_lock lock(failureLock);
            // Batches may fail in any order; the lowest one wins, so the timing of threads doesn't
            // decide which exception surfaces.
            if (batch < failedBatch) failure = std::current_exception();
            failedBatch = std::min(batch, failedBatch);
        }
        LoopContext::Current = nullptr;
        m_Reserved[batch] = loop.Reserved;
    };

    const int threads = inOrder ? 1 : Threads::Count();
    // A new site has cost 0 and so starts on one thread, unless everything is spread: 0 is above
    // -1.
    const bool spread = threads > 1 && batches > 1 && site.NanosecondsPerRow * rows > s_SpreadFromNanoseconds;
    const int logs = spread ? batches : 1;
    while (static_cast<int>(m_Logs.size()) < logs) m_Logs.emplace_back(m_Store);
    float nanoseconds = 0;
    if (spread) {
        std::atomic<float> sum = 0;
        Threads::Spread(batches, [&](int batch, int thread) {
            const auto start = Clock::now();
            runBatch(batch, thread, m_Logs[batch]);
            // Adds up the time of all batches, not the time elapsed, so that the cost stays
            // comparable with a run on one thread.
            sum += Nanoseconds(Clock::now() - start);
        });
        nanoseconds = sum;
    } else {
        const auto start = Clock::now();
        for (int batch = 0; batch < batches; ++batch) runBatch(batch, 0, m_Logs[0]);
        nanoseconds = Nanoseconds(Clock::now() - start);
    }
    // The first measurement counts in full, later ones by a fifth: 100 followed by 200 gives 120.
    site.NanosecondsPerRow += (nanoseconds / rows - site.NanosecondsPerRow) * (site.NanosecondsPerRow ? 0.2f : 1);
    ++s_LoopNumber; // what the main thread collects from now on comes after this loop
    // Comes before the rethrow, so what a failed loop reserved and recorded is still taken over.
    Join(logs);
    if (failure) std::rethrow_exception(failure);
}

void Loops::Join(int logs) {
    m_Store.TakePositions(m_Reserved);
    for (int log = 0; log < logs; ++log) {
        m_Commands.Take(m_Logs[log].Commands);
        m_DestroyCommands.Take(m_Logs[log].DestroyCommands);
    }
}

} // namespace Engine
