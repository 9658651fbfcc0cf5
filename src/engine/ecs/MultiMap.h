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
        return m_Values;
    }
    std::span<const K> Keys() const { // each once, in the order in which they came
        SortIn();
        return m_Keys.Keys();
    }

    void Clear() { // keeps the memory
        this->ClearCollected();
        m_Keys.Clear();
        m_Starts.assign(1, 0);
        m_Values.clear();
    }

    // The first reader does it; but in a loop all others would wait for him.
    void SortIn() const {
        this->Refresh([this](const std::vector<std::pair<K, V>>& added) {
            std::vector<int>& keyOf = m_KeyOf;
            keyOf.clear();
            for (const auto& [key, value] : added) keyOf.push_back(m_Keys.Insert(key));

            const size_t keys = m_Keys.Keys().size();
            std::vector<int> starts(keys + 1, 0), next(keys);
            for (int key : keyOf) ++starts[key + 1];
            for (size_t key = 0; key + 1 < m_Starts.size(); ++key) starts[key + 1] += m_Starts[key + 1] - m_Starts[key];
            for (size_t key = 0; key < keys; ++key) starts[key + 1] += next[key] = starts[key];

            std::vector<V>& values = m_NextValues;
            values.resize(starts[keys]);
            for (size_t key = 0; key + 1 < m_Starts.size(); ++key)
                for (int i = m_Starts[key]; i < m_Starts[key + 1]; ++i) values[next[key]++] = m_Values[i];
            for (size_t i = 0; i < added.size(); ++i) values[next[keyOf[i]]++] = added[i].second;
            m_Starts = std::move(starts);
            m_Values.swap(values);
        });
    }

private:
    mutable KeyIndex<K> m_Keys;
    mutable std::vector<int> m_Starts{0}; // of each key's values, and the end of the last
    mutable std::vector<V> m_Values;
    mutable std::vector<V> m_NextValues; // kept for their memory only, as is
    mutable std::vector<int> m_KeyOf;
};

} // namespace Engine
