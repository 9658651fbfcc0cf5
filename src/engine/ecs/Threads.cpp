/*
 * Runs loop items on a TBB arena whose size can be changed, and tells each item the index of its
 * thread.
 */
#include "engine/ecs/Threads.h"

#include <algorithm>
#include <memory>
#include <tbb/global_control.h>
#include <tbb/parallel_for.h>
#include <tbb/task_arena.h>
#include <thread>

namespace Engine {
namespace {

struct Workers {
    int Count;
    tbb::global_control Limit; // the library itself would stop at the number of cores
    tbb::task_arena Arena;
    explicit Workers(int count)
        : Count(count), Limit(tbb::global_control::max_allowed_parallelism, count), Arena(count) {}
};

std::unique_ptr<Workers>& TheWorkers() {
    // Never destroyed, so it outlives all other statics. A 16-core machine starts with 8 threads,
    // one that reports 0 with 1.
    static auto& workers =
        *new auto(std::make_unique<Workers>(std::clamp<int>(std::thread::hardware_concurrency(), 1, 8)));
    return workers;
}

} // namespace

int Threads::Count() { return TheWorkers()->Count; }
void Threads::SetCount(int count) { TheWorkers() = std::make_unique<Workers>(std::clamp(count, 1, Max)); }

void Threads::Spread(int count, const std::function<void(int, int)>& work) {
    TheWorkers()->Arena.execute([&] {
        const auto run = [&](int item) { work(item, tbb::this_task_arena::current_thread_index()); };
        // With this partitioner each item becomes a task of its own, so items should be sizeable
        // pieces of work.
        tbb::parallel_for(0, count, run, tbb::simple_partitioner());
    });
}

} // namespace Engine
