/*
 * Keeps keys in a list by number and finds them through a table of places that hold those numbers,
 * -1 marking a free one. A search starts at the key's hashed place and steps on until it meets the
 * key or a free place. Single keys can't be taken out, so a number holds until everything is
 * cleared.
 */
#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <type_traits>
#include <vector>

namespace Engine {

// Numbers keys from 0 in the order in which they come.
template <class K> class KeyIndex {
    static_assert(std::has_unique_object_representations_v<K> && sizeof(K) % 4 == 0, "keys are hashed by their bytes");

public:
    const std::vector<K>& Keys() const { return m_Keys; }

    int Find(const K& key) const { // -1: unknown
        if (m_Keys.empty()) return -1;
        // Ends because at least half the places are free; the mask can wrap because their number
        // is a power of two.
        for (size_t place = Place(key);; place = (place + 1) & (m_Places.size() - 1))
            if (m_Places[place] < 0 || m_Keys[m_Places[place]] == key) return m_Places[place];
    }
    int Insert(const K& key) {
        if (const int known = Find(key); known >= 0) return known;
        m_Keys.push_back(key);
        if (m_Keys.size() * 2 > m_Places.size()) {
            // The 33rd key outgrows 64 places: bit_ceil(132) gives 256. All keys are placed anew,
            // since a key's place depends on the table's size.
            m_Places.assign(std::max<size_t>(64, std::bit_ceil(m_Keys.size() * 4)), -1);
            for (size_t i = 0; i < m_Keys.size(); ++i) Put(static_cast<int>(i));
        } else {
            Put(static_cast<int>(m_Keys.size()) - 1);
        }
        return static_cast<int>(m_Keys.size()) - 1;
    }
    void Clear() { // keeps the memory
        m_Keys.clear();
        std::fill(m_Places.begin(), m_Places.end(), -1);
    }

private:
    size_t Place(const K& key) const {
        uint32_t words[sizeof(K) / 4];
        std::memcpy(words, &key, sizeof key);
        uint64_t hash = 0;
        for (uint32_t word : words) hash = (hash ^ word) * 0x9E3779B97F4A7C15u;
        return (hash >> 32) & (m_Places.size() - 1);
    }
    void Put(int index) {
        size_t place = Place(m_Keys[index]);
        while (m_Places[place] >= 0) place = (place + 1) & (m_Places.size() - 1);
        m_Places[place] = index;
    }

    std::vector<K> m_Keys;
    std::vector<int> m_Places; // at most half full
};

} // namespace Engine
