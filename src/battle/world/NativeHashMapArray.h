#pragma once

#include "engine/ecs/KeyIndex.h"

#include <span>

namespace Dusktide {

// A list for each key, written while the game starts and read by battle loops.
template <class T> class NativeHashMapArray {
public:
    void Push(int key, std::span<const T> values) { // once for each key
        m_Keys.Insert(key);
        m_Values.insert(m_Values.end(), values.begin(), values.end());
        m_Ends.push_back(static_cast<int>(m_Values.size()));
    }
    T TryGetValue(int key, int index) const { // zero when there is none
        const int list = m_Keys.Find(key);
        if (list < 0 || index < 0) return {};
        const int at = (list ? m_Ends[list - 1] : 0) + index;
        return at < m_Ends[list] ? m_Values[at] : T{};
    }

private:
    Engine::KeyIndex<int> m_Keys;
    std::vector<T> m_Values;
    std::vector<int> m_Ends; // of each key's values
};

} // namespace Dusktide
