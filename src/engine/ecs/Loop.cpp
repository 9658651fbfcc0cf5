#include "engine/ecs/Loop.h"

#include "engine/ecs/EntityStore.h"

#include <chrono>
#include <exception>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <tbb/global_control.h>
#include <tbb/parallel_for.h>
#include <tbb/task_arena.h>
#include <thread>

namespace Engine {
namespace {

// Between two frames threads fall asleep, and waking them costs more than a short loop.
constexpr float WorthWaking = 250'000;
float s_SpreadFromNanoseconds = WorthWaking;

struct Workers {
    int Count;
    tbb::global_control Limit; // the library itself would stop at the number of cores
    tbb::task_arena Arena;
    explicit Workers(int count)
        : Count(count), Limit(tbb::global_control::max_allowed_parallelism, count), Arena(count) {}
};

std::unique_ptr<Workers>& TheWorkers() {
    static auto& workers =
        *new auto(std::make_unique<Workers>(std::clamp<int>(std::thread::hardware_concurrency(), 1, 8)));
    return workers;
}

uint64_t s_LoopNumber = 1;

float Nanoseconds(std::chrono::steady_clock::duration time) {
    return std::chrono::duration<float, std::nano>(time).count();
}

} // namespace

int Threads::Count() { return TheWorkers()->Count; }
void Threads::SetCount(int count) { TheWorkers() = std::make_unique<Workers>(std::clamp(count, 1, Max)); }
void Threads::SpreadEverything(bool everything) { s_SpreadFromNanoseconds = everything ? -1 : WorthWaking; }

Entity LoopContext::ReserveEntity() { return Store->AtPosition(Batch + static_cast<size_t>(Reserved++) * BatchCount); }
uint64_t LoopContext::OrderNow() { return Current ? Current->Order : s_LoopNumber << LoopContext::BatchBits; }

void Loops::Run(LoopSite& site, int rows, Call call, const void* body, bool inOrder, int leastRows) {
    using Clock = std::chrono::steady_clock;
    if (LoopContext::Current) throw std::logic_error("a loop within a loop");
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
            if (batch < failedBatch) failure = std::current_exception();
            failedBatch = std::min(batch, failedBatch);
        }
        LoopContext::Current = nullptr;
        m_Reserved[batch] = loop.Reserved;
    };

    const int threads = inOrder ? 1 : Threads::Count();
    const bool spread = threads > 1 && batches > 1 && site.NanosecondsPerRow * rows > s_SpreadFromNanoseconds;
    const int logs = spread ? batches : 1;
    while (static_cast<int>(m_Logs.size()) < logs) m_Logs.emplace_back(m_Store);
    float nanoseconds = 0;
    if (spread) {
        std::atomic<float> sum = 0;
        TheWorkers()->Arena.execute([&] {
            const auto run = [&](int batch) {
                const auto start = Clock::now();
                runBatch(batch, tbb::this_task_arena::current_thread_index(), m_Logs[batch]);
                sum += Nanoseconds(Clock::now() - start);
            };
            tbb::parallel_for(0, batches, run, tbb::simple_partitioner());
        });
        nanoseconds = sum;
    } else {
        const auto start = Clock::now();
        for (int batch = 0; batch < batches; ++batch) runBatch(batch, 0, m_Logs[0]);
        nanoseconds = Nanoseconds(Clock::now() - start);
    }
    site.NanosecondsPerRow += (nanoseconds / rows - site.NanosecondsPerRow) * (site.NanosecondsPerRow ? 0.2f : 1);
    ++s_LoopNumber; // what the main thread collects from now on comes after this loop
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
