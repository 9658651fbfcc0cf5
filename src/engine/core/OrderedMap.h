/*
 * Keeps the entries in a linked list, in the order in which their keys came in, and beside it a
 * hash table from each key to its place in that list. Lookups go through the table, iteration and
 * comparison through the list. Entries are added by try_emplace, which insert and operator[] call,
 * and both containers must change together, so that each key in the list has exactly one place in
 * the table.
 */
#pragma once

#include <initializer_list>
#include <list>
#include <tuple>
#include <unordered_map>
#include <utility>

namespace Engine {

// A map whose entries stand in the order in which their keys came in. Entries never move in memory.
template <class K, class V> class OrderedMap {
public:
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<const K, V>;
    using iterator = typename std::list<value_type>::iterator;
    using const_iterator = typename std::list<value_type>::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) {
        for (const value_type& entry : entries) insert(entry);
    }
    // The other map's places are iterators into its own list, so a copy has to build new ones by
    // inserting afresh.
    OrderedMap(const OrderedMap& other) {
        for (const value_type& entry : other) insert(entry);
    }
    OrderedMap(OrderedMap&&) = default;
    OrderedMap& operator=(OrderedMap other) {
        // Swapping lists keeps iterators valid, so the swapped places still point at the right
        // entries.
        m_Entries.swap(other.m_Entries);
        m_Places.swap(other.m_Places);
        return *this;
    }

    iterator begin() { return m_Entries.begin(); }
    iterator end() { return m_Entries.end(); }
    const_iterator begin() const { return m_Entries.begin(); }
    const_iterator end() const { return m_Entries.end(); }
    std::size_t size() const { return m_Entries.size(); }
    bool empty() const { return m_Entries.empty(); }

    iterator find(const K& key) {
        const auto place = m_Places.find(key);
        return place == m_Places.end() ? end() : place->second;
    }
    const_iterator find(const K& key) const { return const_cast<OrderedMap*>(this)->find(key); }
    bool contains(const K& key) const { return m_Places.contains(key); }

    V& operator[](const K& key) { return try_emplace(key).first->second; }
    template <class... Args> std::pair<iterator, bool> try_emplace(const K& key, Args&&... args) {
        // A known key keeps its value and position, and args stay unused; hence the first of two
        // equal keys wins in insert too.
        if (const iterator known = find(key); known != end()) return {known, false};
        m_Entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key),
                               std::forward_as_tuple(std::forward<Args>(args)...));
        m_Places.emplace(key, std::prev(end()));
        return {std::prev(end()), true};
    }
    std::pair<iterator, bool> insert(value_type entry) { return try_emplace(entry.first, std::move(entry.second)); }

    std::size_t erase(const K& key) {
        const iterator known = find(key);
        if (known == end()) return 0;
        erase(known);
        return 1;
    }
    iterator erase(const_iterator entry) {
        // The place goes first, because the key is read from the entry that the next line
        // destroys.
        m_Places.erase(entry->first);
        return m_Entries.erase(entry);
    }
    void clear() {
        m_Places.clear();
        m_Entries.clear();
    }

    // Order counts: the same entries put in differently compare unequal.
    friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.m_Entries == b.m_Entries; }

private:
    std::list<value_type> m_Entries;
    std::unordered_map<K, iterator> m_Places;
};

} // namespace Engine
