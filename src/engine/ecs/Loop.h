#pragma once

#include "engine/ecs/CommandBuffer.h"
#include "engine/ecs/Threads.h"

#include <cstdint>
#include <deque>
#include <vector>

namespace Engine {

// A place in the code that loops. It remembers what a row costs there: spreading pays only from some work on.
struct LoopSite {
    float NanosecondsPerRow = 0;
    static void SpreadEverything(bool everything); // for tests that look for races
};

// What the thread that runs a batch of a loop's rows needs to know.
struct LoopContext {
    static inline thread_local constinit LoopContext* Current = nullptr; // nothing outside of loops

    const EntityStore* Store;
    CommandBuffer* Commands;
    CommandBuffer* DestroyCommands;
    uint64_t Order; // sorts what parallel loops collect: loop, then batch
    int Thread, Batch, BatchCount;
    int Reserved = 0;

    Entity ReserveEntity();
    static uint64_t OrderNow(); // also outside of loops
    static uint64_t LoopNow() { return OrderNow() >> BatchBits; }
    static constexpr int BatchBits = 24;
};

// Runs the loops of a world. Rows are cut into batches by their number alone and whatever the batches record is joined
// in their order, so the number of threads changes nothing but the time.
class Loops {
public:
    Loops(EntityStore& store, CommandBuffer& commands, CommandBuffer& destroyCommands)
        : m_Store(store), m_Commands(commands), m_DestroyCommands(destroyCommands) {}

    // Returns when all rows are done. A failing batch doesn't stop the others; the first failure is thrown here.
    template <class Batch>
    void Run(LoopSite& site, int rows, const Batch& batch, bool inOrder = false, int leastRows = 32) {
        const auto call = [](const void* body, int first, int count) {
            (*static_cast<const Batch*>(body))(first, count);
        };
        Run(site, rows, call, &batch, inOrder, leastRows);
    }

private:
    using Call = void (*)(const void* batch, int first, int count);
    struct Log {
        CommandBuffer Commands, DestroyCommands;
        explicit Log(EntityStore& store) : Commands(store), DestroyCommands(store) {}
    };

    void Run(LoopSite& site, int rows, Call call, const void* batch, bool inOrder, int leastRows);
    void Join(int logs);

    EntityStore& m_Store;
    CommandBuffer& m_Commands;
    CommandBuffer& m_DestroyCommands;
    std::deque<Log> m_Logs;      // one per batch, or one for all when a single thread runs them in order
    std::vector<int> m_Reserved; // handles taken by each batch
};

} // namespace Engine
