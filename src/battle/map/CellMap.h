#pragma once

#include <cstdint>
#include <span>
#include <utility>
#include <vector>

namespace Dusktide {

// Values by the cell in which they lie: side by side, and found without a search. One thread fills it, all may read.
template <class V> class CellMap {
public:
    static constexpr int Nowhere = 1 << 30; // the key of a value that is left out

    // From `valueOf(i)` and `keyOf(i)` for each i. Values in one cell keep their order.
    template <class ValueOf, class KeyOf> void Fill(size_t count, const ValueOf& valueOf, const KeyOf& keyOf) {
        Clear();
        m_CellOf.resize(count);
        for (size_t i = 0; i < count; ++i) {
            const int key = keyOf(i);
            m_CellOf[i] = key > -Farthest && key < Farthest ? CellAt(key) : 0;
            ++m_Cells[m_CellOf[i]].End;
        }
        m_Cells[0] = {};
        int end = 0;
        for (size_t i = 1; i < m_Cells.size(); ++i) {
            m_Cells[i].Begin = end;
            end += std::exchange(m_Cells[i].End, end);
        }
        if (m_Values.size() < static_cast<size_t>(end)) m_Values.resize(end);
        for (size_t i = 0; i < count; ++i)
            if (m_CellOf[i]) m_Values[m_Cells[m_CellOf[i]].End++] = valueOf(i);
    }
    void Clear() { // keeps the memory
        for (int key : m_Keys) m_CellAt[key - m_First] = 0;
        m_Keys.clear();
        m_Cells.assign(1, {});
    }

    std::span<const V> operator[](int key) const {
        const size_t place = static_cast<size_t>(static_cast<int64_t>(key) - m_First);
        const Cell& cell = m_Cells[place < m_CellAt.size() ? m_CellAt[place] : 0];
        return {m_Values.data() + cell.Begin, m_Values.data() + cell.End};
    }
    std::span<const V> Values() const { return {m_Values.data(), static_cast<size_t>(m_Cells.back().End)}; }
    std::span<const int> Keys() const { return m_Keys; } // of cells that aren't empty

private:
    static constexpr int Farthest = 1'000'000; // whoever is thrown beyond must not make the table endless
    struct Cell {
        int Begin = 0, End = 0;
    };

    int CellAt(int key) {
        if (m_CellAt.empty()) m_First = key;
        if (key < m_First) {
            m_CellAt.insert(m_CellAt.begin(), m_First - key, 0);
            m_First = key;
        }
        if (static_cast<size_t>(key - m_First) >= m_CellAt.size()) m_CellAt.resize(key - m_First + 1);
        int& cell = m_CellAt[key - m_First];
        if (!cell) {
            cell = static_cast<int>(m_Cells.size());
            m_Cells.push_back({});
            m_Keys.push_back(key);
        }
        return cell;
    }

    std::vector<V> m_Values;       // cell after cell; never shrinks
    std::vector<Cell> m_Cells{{}}; // the first is an empty one
    std::vector<int> m_Keys;
    std::vector<int> m_CellAt; // by key, from m_First on
    std::vector<int> m_CellOf; // each value's, while it is sorted in
    int m_First = 0;
};

} // namespace Dusktide
