#pragma once

#include "engine/ecs/KeyIndex.h"
#include "engine/ecs/ParallelCollection.h"

#include <span>

namespace Engine {

// One value for each key: the first, in the order in which one thread would have added them. Loops may add; loops after
// them may read.
template <class K, class V> class ParallelMap : ParallelCollection<std::pair<K, V>> {
public:
    void TryAdd(const K& key, const V& value) { this->Collect({key, value}); }

    const V* Find(const K& key) const {
        SortIn();
        const int index = m_Keys.Find(key);
        return index < 0 ? nullptr : &m_Entries[index].second;
    }
    std::span<const std::pair<K, V>> Entries() const { // in the order in which they came
        SortIn();
        return m_Entries;
    }
    void Clear() { // keeps the memory
        this->ClearCollected();
        m_Keys.Clear();
        m_Entries.clear();
    }

private:
    void SortIn() const {
        this->Refresh([this](ParallelQueue<std::pair<K, V>>& added) {
            added.Visit([this](const std::pair<K, V>& entry) {
                if (m_Keys.Insert(entry.first) == static_cast<int>(m_Entries.size())) m_Entries.push_back(entry);
            });
        });
    }

    mutable KeyIndex<K> m_Keys;
    mutable std::vector<std::pair<K, V>> m_Entries;
};

} // namespace Engine
