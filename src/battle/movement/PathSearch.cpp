/*
 * Searches in the manner of A*, always going on from a cheapest open cell. Begin voids the marks
 * and lists of the last search but keeps their memory. TakeNext then closes one cell at a time,
 * and Find hands each better way to a neighbor to Improve, which files it by cost through Rank. At
 * the end CameFrom is followed back to the start.
 */
#include "battle/movement/PathSearch.h"

#include <array>
#include <bit>

namespace Dusktide {

// The start must lie on the map, for only its neighbors are tested. The result is a view of m_Path
// and holds until the next call; with start and end equal it is that one cell.
std::span<const Int2> PathSearch::Find(const PathCosts& costs, Int2 start, Int2 end) {
    struct Neighbor {
        Int2 Step;
        int Index, Cost;
    };
    std::array<Neighbor, std::size(Neighbors)> neighbors;
    for (size_t i = 0; i < neighbors.size(); ++i)
        neighbors[i] = {Neighbors[i], Neighbors[i].X + Neighbors[i].Y * costs.Width, CalcHCost({}, Neighbors[i])};

    const int endIndex = costs.IndexOf(end);
    Begin(costs.Count(), CalcHCost(start, end));
    Improve(costs.IndexOf(start), {m_Open, 0, m_LeastCost, -1, Unlisted});
    int last = -1; // improved
    while (!m_List.empty()) {
        const int current = TakeNext();
        ++m_CellsSearched;
        if (current == endIndex) {
            last = endIndex;
            break;
        }
        const Int2 cell = costs.CellAt(current);
        const int cost = m_Nodes[current].GCost;
        for (const Neighbor& neighbor : neighbors) {
            const int index = current + neighbor.Index;
            const Node& node = m_Nodes[index];
            if ((node.State == m_Closed) | (costs[index] == PathCosts::Blocked))
                continue; // one branch: it can't be foreseen
            const int gCost = cost + neighbor.Cost + costs[index];
            if (node.State != m_Open) {
                Improve(index, {m_Open, gCost, gCost + CalcHCost(cell + neighbor.Step, end), current, Unlisted});
            } else {
                if (gCost >= node.GCost) continue;
                // FCost less GCost is the estimate to the end, which doesn't change: with 28 and
                // 58 before, a new cost of 24 gives 54.
                Improve(index, {m_Open, gCost, gCost + node.FCost - node.GCost, current, node.Place});
            }
            last = index;
        }
    }

    m_Path.clear();
    for (int index = last; index >= 0; index = m_Nodes[index].CameFrom) m_Path.push_back(costs.CellAt(index));
    return m_Path;
}

void PathSearch::Begin(int cells, int leastCost) {
    if (static_cast<int>(m_Nodes.size()) < cells) m_Nodes.resize(cells);
    // States of earlier searches match neither number, so no node needs clearing: 2 and 3 are
    // followed by 4 and 5.
    m_Open += 2;
    m_Closed += 2;
    if (m_Closed == 1) { // only after two thousand million searches
        // The marks have wrapped to 0 and 1. Fresh nodes bear 0, so 0 must not mean open.
        m_Nodes.assign(m_Nodes.size(), {});
        m_Open += 2;
        m_Closed += 2;
    }
    m_List.clear();
    m_Waiting.clear();
    m_FirstOfCost.clear();
    std::fill(m_Due.begin(), m_Due.end(), 0);
    m_FirstDue = 0;
    m_LeastCost = leastCost;
    m_CellsSearched = 0;
    m_Cost = 0;
}

inline void PathSearch::Improve(int index, const Node& node) {
    m_Nodes[index] = node;
    if (node.Place == Unlisted) {
        m_Nodes[index].Place = static_cast<int>(m_List.size());
        m_List.push_back(index);
    }
    Rank(m_Nodes[index].Place, node.FCost);
}

inline void PathSearch::Rank(int place, int fCost) {
    // Must not be below m_Cost, or the place would wait in a chain already emptied. Cell costs
    // other than Blocked must therefore not be negative.
    const int cost = fCost - m_LeastCost;
    if (cost == m_Cost) return MarkDue(place);
    if (cost >= static_cast<int>(m_FirstOfCost.size())) m_FirstOfCost.resize(cost + 1, -1);
    m_Waiting.push_back({place, m_FirstOfCost[cost]});
    m_FirstOfCost[cost] = static_cast<int>(m_Waiting.size()) - 1;
}

inline void PathSearch::MarkDue(int place) {
    const size_t word = place / 64;
    if (word >= m_Due.size()) m_Due.resize(word + 1);
    // Place 70 is bit 6 of word 1.
    m_Due[word] |= uint64_t{1} << place % 64;
    m_FirstDue = std::min(m_FirstDue, word);
}

int PathSearch::TakeNext() {
    for (;;) {
        while (m_FirstDue < m_Due.size() && !m_Due[m_FirstDue]) ++m_FirstDue;
        if (m_FirstDue == m_Due.size()) {
            // Needs a list that isn't empty: then some place still waits at a higher cost, and the
            // index stays in range.
            for (int i = m_FirstOfCost[++m_Cost]; i >= 0; i = m_Waiting[i].Next) MarkDue(m_Waiting[i].Place);
            continue;
        }
        const int place = static_cast<int>(m_FirstDue) * 64 + std::countr_zero(m_Due[m_FirstDue]);
        m_Due[m_FirstDue] &= m_Due[m_FirstDue] - 1;
        if (place >= static_cast<int>(m_List.size()) || m_Nodes[m_List[place]].FCost != m_LeastCost + m_Cost) continue;

        const int taken = m_List[place], moved = m_List.back();
        m_List[place] = moved;
        m_List.pop_back();
        m_Nodes[taken].State = m_Closed;
        // The moved cell was filed under its old place; without a new rank it would never be found
        // again.
        if (taken != moved) {
            m_Nodes[moved].Place = place;
            Rank(place, m_Nodes[moved].FCost);
        }
        return taken;
    }
}

} // namespace Dusktide
