/*
 * Searches a grid for the cheapest way, taking open cells by least total cost and, among equals,
 * by their place in m_Open. To avoid scanning that list, Rank files places by cost in
 * m_PlacesOfCost, and m_Due holds one bit for each place due at the current cost m_Cost. Entries
 * that have become outdated stay there and are skipped in TakeNext. The start must lie on the map,
 * since neighbours are reached without a bounds check.
 */
#include "battle/world/PathSearch.h"

#include <bit>

namespace Dusktide {

std::span<const Int2> PathSearch::Find(const PathCosts& costs, Int2 start, Int2 end) {
    Begin(costs.Count(), CalcHCost(start, end));
    // The start has no predecessor, and its -1 ends the walk back below. Whether its own cell is
    // blocked isn't asked.
    Improve(costs.IndexOf(start), {m_Search, 0, CalcHCost(start, end), -1, Unlisted});
    const int endIndex = costs.IndexOf(end);
    int last = -1; // improved
    while (!m_Open.empty()) {
        const int current = TakeNext();
        if (current == endIndex) {
            last = endIndex;
            break;
        }
        const Int2 cell = costs.CellAt(current);
        const int cost = m_Nodes[current].GCost;
        for (const Int2 step : Neighbors) {
            const int index = current + step.X + step.Y * costs.Width;
            if (costs[index] == PathCosts::Blocked) continue;
            const Node& node = m_Nodes[index];
            const bool isNew = node.Search != m_Search;
            const int gCost = cost + (step.X && step.Y ? MOVE_DIAGONAL_COST : MOVE_STRAIGHT_COST) + costs[index];
            // An equal cost changes nothing, so the predecessor found first stays.
            if (!isNew && (node.Place == Closed || gCost >= node.GCost)) continue;
            // The estimate depends on the cell alone, so for a known one it is regained as FCost
            // minus GCost.
            const int hCost = isNew ? CalcHCost(cell + step, end) : node.FCost - node.GCost;
            Improve(index, {m_Search, gCost, gCost + hCost, current, isNew ? Unlisted : node.Place});
            last = index;
        }
    }

    m_Path.clear();
    // If start and end are the same, the path is that one cell. The span returned is overwritten
    // by the next Find.
    for (int index = last; index >= 0; index = m_Nodes[index].CameFrom) m_Path.push_back(costs.CellAt(index));
    return m_Path;
}

void PathSearch::Begin(int cells, int leastCost) {
    if (static_cast<int>(m_Nodes.size()) < cells) m_Nodes.resize(cells);
    // Nodes of earlier searches are told by their number and needn't be cleared. 0 marks unused
    // ones, so it can't serve as a search number.
    if (++m_Search == 0) { // only after four thousand million searches
        m_Nodes.assign(m_Nodes.size(), {});
        m_Search = 1;
    }
    m_Open.clear();
    for (int cost = 0; cost <= m_HighestCost && !m_PlacesOfCost.empty(); ++cost) m_PlacesOfCost[cost].clear();
    std::fill(m_Due.begin(), m_Due.end(), 0);
    m_FirstDue = 0;
    m_LeastCost = leastCost;
    m_Cost = m_HighestCost = 0;
}

void PathSearch::Improve(int index, const Node& node) {
    m_Nodes[index] = node;
    if (node.Place == Unlisted) {
        m_Nodes[index].Place = static_cast<int>(m_Open.size());
        m_Open.push_back(index);
    }
    Rank(m_Nodes[index].Place);
}

// Costs are filed relative to the start's estimate. From 0,0 to 3,1 that is 34; a first free step
// to -1,0 costs 10 with 44 to go, so it is filed under 20. Step costs must not be negative, or a
// cell could be filed under a cost already passed.
void PathSearch::Rank(int place) {
    const int cost = m_Nodes[m_Open[place]].FCost - m_LeastCost;
    if (cost == m_Cost) return MarkDue(place);
    if (cost >= static_cast<int>(m_PlacesOfCost.size())) m_PlacesOfCost.resize(cost + 1);
    m_PlacesOfCost[cost].push_back(place);
    m_HighestCost = std::max(m_HighestCost, cost);
}

void PathSearch::MarkDue(int place) {
    const size_t word = place / 64;
    if (word >= m_Due.size()) m_Due.resize(word + 1);
    // Place 70 is bit 6 of word 1. Marking a place twice does no harm.
    m_Due[word] |= uint64_t{1} << place % 64;
    m_FirstDue = std::min(m_FirstDue, word);
}

// Needs at least one open cell; with none it would run past the filed costs.
int PathSearch::TakeNext() {
    for (;;) {
        while (m_FirstDue < m_Due.size() && !m_Due[m_FirstDue]) ++m_FirstDue;
        if (m_FirstDue == m_Due.size()) {
            for (int place : m_PlacesOfCost[++m_Cost]) MarkDue(place);
            continue;
        }
        const int place = static_cast<int>(m_FirstDue) * 64 + std::countr_zero(m_Due[m_FirstDue]);
        m_Due[m_FirstDue] &= m_Due[m_FirstDue] - 1;
        // The place may have been vacated, or now hold a cell of another cost, since the bit was
        // set. Such a cell has been ranked under its own cost as well.
        if (place >= static_cast<int>(m_Open.size()) || m_Nodes[m_Open[place]].FCost != m_LeastCost + m_Cost) continue;

        const int taken = m_Open[place];
        // The last cell fills the gap, so its place changes and it must be ranked anew; its old
        // entries point to a place it has left.
        m_Open[place] = m_Open.back();
        m_Open.pop_back();
        m_Nodes[taken].Place = Closed;
        if (place < static_cast<int>(m_Open.size())) {
            m_Nodes[m_Open[place]].Place = place;
            Rank(place);
        }
        return taken;
    }
}

} // namespace Dusktide
