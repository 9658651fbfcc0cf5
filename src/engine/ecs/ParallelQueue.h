#pragma once

#include "engine/ecs/Loop.h"

#include <algorithm>
#include <array>

namespace Engine {

struct QueueRun { // what one batch of one loop has added
    uint64_t Order;
    size_t Lane, Begin, End;
};
inline void SortQueueRuns(std::vector<QueueRun>& runs) { // one function for the queues of all types
    std::sort(runs.begin(), runs.end(), [](const QueueRun& a, const QueueRun& b) { return a.Order < b.Order; });
}

// Loop bodies put things in, on any thread; the main thread takes them out between loops. They come out in the order
// in which one thread alone would have put them in.
template <class T> class ParallelQueue {
public:
    void Add(T item) {
        const LoopContext* loop = LoopContext::Current;
        const size_t thread = loop ? loop->Thread : 0;
        Lane& lane = m_Lanes[thread];
        const uint64_t order = LoopContext::OrderNow();
        if (lane.Runs.empty() || lane.Runs.back().Order != order)
            lane.Runs.push_back({order, thread, lane.Items.size(), lane.Items.size()});
        lane.Items.push_back(std::move(item));
        ++lane.Runs.back().End;
    }

    bool Empty() const {
        return std::all_of(m_Lanes.begin(), m_Lanes.end(), [](const Lane& lane) { return lane.Items.empty(); });
    }

    // Hands everything to `take`, what is added meanwhile included.
    template <class Take> void Drain(const Take& take) {
        while (!Empty())
            for (T& item : TakeAll()) take(item);
    }
    std::vector<T> TakeAll() {
        std::vector<T> all;
        all.reserve(Count());
        Visit([&](T& item) { all.push_back(std::move(item)); });
        Clear();
        return all;
    }
    size_t Count() const {
        size_t count = 0;
        for (const Lane& lane : m_Lanes) count += lane.Items.size();
        return count;
    }
    template <class Body> void Visit(const Body& body) { // leaves everything in
        std::vector<QueueRun> runs;
        for (Lane& lane : m_Lanes) runs.insert(runs.end(), lane.Runs.begin(), lane.Runs.end());
        SortQueueRuns(runs);
        for (const QueueRun& run : runs)
            for (size_t i = run.Begin; i < run.End; ++i) body(m_Lanes[run.Lane].Items[i]);
    }
    void Clear() { // keeps the memory
        for (Lane& lane : m_Lanes) {
            lane.Items.clear();
            lane.Runs.clear();
        }
    }

private:
    struct alignas(64) Lane {
        std::vector<T> Items;
        std::vector<QueueRun> Runs;
    };

    std::array<Lane, Threads::Max> m_Lanes; // one per thread, so nobody waits
};

} // namespace Engine
