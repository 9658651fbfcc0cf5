#pragma once

#include <cstddef>
#include <iterator>
#include <memory>
#include <vector>

namespace Engine {

// The members of a list that are not destroyed, in order. More may be added and any may be destroyed on the way.
template <class T> class Living {
public:
    using List = std::vector<std::unique_ptr<T>>;
    explicit Living(const List& all) : m_All(&all) {}

    class Iterator {
    public:
        explicit Iterator(const List& all) : m_All(&all) { SkipGone(); }
        T* operator*() const { return (*m_All)[m_Index].get(); }
        Iterator& operator++() {
            ++m_Index;
            SkipGone();
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return m_Index >= m_All->size(); }

    private:
        void SkipGone() {
            while (m_Index < m_All->size() && (*m_All)[m_Index]->IsGone()) ++m_Index;
        }
        const List* m_All;
        std::size_t m_Index = 0;
    };

    Iterator begin() const { return Iterator(*m_All); }
    std::default_sentinel_t end() const { return {}; }
    bool empty() const { return begin() == end(); }
    int size() const {
        int count = 0;
        for ([[maybe_unused]] T* member : *this) ++count;
        return count;
    }
    T* operator[](int index) const { // nothing outside the list
        for (T* member : *this)
            if (index-- == 0) return member;
        return nullptr;
    }

private:
    const List* m_All;
};

} // namespace Engine
