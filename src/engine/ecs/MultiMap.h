#pragma once

#include "engine/ecs/KeyIndex.h"
#include "engine/ecs/ParallelCollection.h"

#include <span>

namespace Engine {

// Many values for each key, side by side in memory and in the order in which one thread would have added them. Loops
// may add; loops after them may read.
template <class K, class V> class MultiMap : ParallelCollection<std::pair<K, V>> {
public:
    void Add(const K& key, const V& value) { this->Collect({key, value}); }

    std::span<const V> operator[](const K& key) const {
        SortIn();
        const int index = m_Keys.Find(key);
        if (index < 0) return {};
        return {m_Values.data() + m_Starts[index], m_Values.data() + m_Starts[index + 1]};
    }
    bool Contains(const K& key) const { return !(*this)[key].empty(); }
    std::span<const V> Values() const { // all of them, key after key
        SortIn();
        return {m_Values.data(), static_cast<size_t>(m_Starts.back())};
    }
    std::span<const K> Keys() const { // each once, in the order in which they came
        SortIn();
        return m_Keys.Keys();
    }

    void Clear() { // keeps the memory
        this->ClearCollected();
        m_Keys.Clear();
        m_Starts.assign(1, 0);
    }

    // The first reader does it; but in a loop all others would wait for him.
    void SortIn() const {
        this->Refresh([this](ParallelQueue<std::pair<K, V>>& added) {
            m_KeyOf.clear();
            added.Visit([this](const std::pair<K, V>& entry) { m_KeyOf.push_back(m_Keys.Insert(entry.first)); });

            const size_t keys = m_Keys.Keys().size(), keysBefore = m_Starts.size() - 1;
            std::vector<int> starts(keys + 1, 0), next(keys);
            for (int key : m_KeyOf) ++starts[key + 1];
            for (size_t key = 0; key < keysBefore; ++key) starts[key + 1] += m_Starts[key + 1] - m_Starts[key];
            for (size_t key = 0; key < keys; ++key) starts[key + 1] += next[key] = starts[key];

            if (m_NextValues.size() < static_cast<size_t>(starts[keys])) m_NextValues.resize(starts[keys]);
            for (size_t key = 0; key < keysBefore; ++key)
                for (int i = m_Starts[key]; i < m_Starts[key + 1]; ++i) m_NextValues[next[key]++] = m_Values[i];
            size_t i = 0;
            added.Visit([&](const std::pair<K, V>& entry) { m_NextValues[next[m_KeyOf[i++]]++] = entry.second; });
            m_Starts = std::move(starts);
            m_Values.swap(m_NextValues);
        });
    }

private:
    mutable KeyIndex<K> m_Keys;
    mutable std::vector<int> m_Starts{0};          // of each key's values, and the end of the last
    mutable std::vector<V> m_Values, m_NextValues; // they never shrink, to keep their memory
    mutable std::vector<int> m_KeyOf;
};

} // namespace Engine
