#pragma once

#include "engine/ecs/ParallelQueue.h"

#include <atomic>
#include <mutex>
#include <stdexcept>

namespace Engine {

// Base of the maps that loops fill and later loops read: entries are collected first and sorted in when somebody first
// asks, whichever thread that is.
template <class Entry> class ParallelCollection {
protected:
    void Collect(const Entry& entry) {
        m_Added.Add(entry);
        const uint64_t loop = LoopContext::LoopNow();
        if (m_LastLoop.load(std::memory_order_relaxed) != loop) m_LastLoop.store(loop, std::memory_order_relaxed);
        if (!m_Stale.load(std::memory_order_relaxed)) m_Stale.store(true, std::memory_order_relaxed);
    }
    // Calls sortIn(queue of entries) when there are new ones.
    template <class SortIn> void Refresh(const SortIn& sortIn) const {
        if (!m_Stale.load(std::memory_order_acquire)) return;
        if (LoopContext::Current && m_LastLoop.load(std::memory_order_relaxed) == LoopContext::LoopNow())
            throw std::logic_error("a loop reads the map that it fills");
        std::scoped_lock lock(m_Lock);
        if (!m_Stale.load(std::memory_order_relaxed)) return;
        sortIn(m_Added);
        m_Added.Clear();
        m_Stale.store(false, std::memory_order_release);
    }
    void ClearCollected() {
        m_Added.Clear();
        m_Stale = false;
    }

private:
    mutable ParallelQueue<Entry> m_Added;
    mutable std::atomic<bool> m_Stale = false;
    std::atomic<uint64_t> m_LastLoop = 0;
    mutable std::mutex m_Lock;
};

} // namespace Engine
