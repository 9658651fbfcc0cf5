#include "battle/world/PathSearch.h"

#include <functional>

namespace Dusktide {

std::span<const Int2> PathSearch::Find(const PathCosts& costs, Int2 start, Int2 end) {
    // The order decides between equally short ways.
    constexpr Int2 neighbors[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}};

    Begin(costs.Count());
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
        for (const Int2 step : neighbors) {
            const int index = current + step.X + step.Y * costs.Width;
            if (costs[index] == PathCosts::Blocked) continue;
            const Node& node = m_Nodes[index];
            const bool isNew = node.Search != m_Search;
            const int gCost = cost + (step.X && step.Y ? MOVE_DIAGONAL_COST : MOVE_STRAIGHT_COST) + costs[index];
            if (!isNew && (node.Place == Closed || gCost >= node.GCost)) continue;
            const int hCost = isNew ? CalcHCost(cell + step, end) : node.FCost - node.GCost;
            Improve(index, {m_Search, gCost, gCost + hCost, current, isNew ? Unlisted : node.Place});
            last = index;
        }
    }

    m_Path.clear();
    for (int index = last; index >= 0; index = m_Nodes[index].CameFrom) m_Path.push_back(costs.CellAt(index));
    return m_Path;
}

void PathSearch::Begin(int cells) {
    if (static_cast<int>(m_Nodes.size()) < cells) m_Nodes.resize(cells);
    if (++m_Search == 0) { // only after four thousand million searches
        m_Nodes.assign(m_Nodes.size(), {});
        m_Search = 1;
    }
    m_Open.clear();
    m_Ranking.clear();
}

void PathSearch::Improve(int index, const Node& node) {
    m_Nodes[index] = node;
    if (node.Place == Unlisted) {
        m_Nodes[index].Place = static_cast<int>(m_Open.size());
        m_Open.push_back(index);
    }
    Rank(m_Nodes[index].Place);
}

void PathSearch::Rank(int place) {
    m_Ranking.push_back(static_cast<uint64_t>(m_Nodes[m_Open[place]].FCost) << 32 | static_cast<uint32_t>(place));
    std::push_heap(m_Ranking.begin(), m_Ranking.end(), std::greater());
}

int PathSearch::TakeNext() {
    for (;;) {
        const uint64_t least = m_Ranking.front();
        std::pop_heap(m_Ranking.begin(), m_Ranking.end(), std::greater());
        m_Ranking.pop_back();
        const auto place = static_cast<size_t>(least & 0xFFFFFFFF);
        if (place >= m_Open.size() || m_Nodes[m_Open[place]].FCost != static_cast<int>(least >> 32)) continue;

        const int taken = m_Open[place];
        m_Open[place] = m_Open.back();
        m_Open.pop_back();
        m_Nodes[taken].Place = Closed;
        if (place < m_Open.size()) {
            m_Nodes[m_Open[place]].Place = static_cast<int>(place);
            Rank(static_cast<int>(place));
        }
        return taken;
    }
}

} // namespace Dusktide
