#pragma once

#include "engine/core/Math.h"

#include <span>
#include <vector>

namespace Dusktide {

using namespace Engine;

// What a step into each cell costs beyond its length. The cells are framed by blocked ones, so that a search needn't
// ask whether it is still on the map.
class PathCosts {
public:
    static constexpr int Blocked = -1;

    void Reset(int width, int height) {
        Width = width + 2;
        m_Costs.assign(static_cast<size_t>(Width) * (height + 2), Blocked);
    }
    int IndexOf(Int2 cell) const { return cell.X + 1 + (cell.Y + 1) * Width; }
    Int2 CellAt(int index) const { return {index % Width - 1, index / Width - 1}; }
    int& operator[](int index) { return m_Costs[index]; }
    int operator[](int index) const { return m_Costs[index]; }
    int Count() const { return static_cast<int>(m_Costs.size()); }
    friend bool operator==(const PathCosts&, const PathCosts&) = default;

    int Width = 0; // with the frame

private:
    std::vector<int> m_Costs;
};

// Finds ways over a grid, one at a time; keep it, for it keeps its memory.
//
// Many ways are equally short, and which one a crowd takes is part of how the game looks and must not depend on how the
// search is built. The rule: of the cells still open, the first in the list with the least cost is next, and the last
// of the list takes its place.
class PathSearch {
public:
    static constexpr int MOVE_STRAIGHT_COST = 10, MOVE_DIAGONAL_COST = 14;
    // Their order decides between equally short ways.
    static constexpr Int2 Neighbors[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}};

    // From the end back to the start. When the end can't be reached: from the cell that was improved last. Empty when
    // no step is possible at all.
    std::span<const Int2> Find(const PathCosts& costs, Int2 start, Int2 end);
    int CellsSearched() const { return m_CellsSearched; } // by the last call: what it has cost

    static int CalcHCost(Int2 a, Int2 b) {
        const int dx = std::abs(a.X - b.X), dy = std::abs(a.Y - b.Y);
        return MOVE_DIAGONAL_COST * std::min(dx, dy) + MOVE_STRAIGHT_COST * std::abs(dx - dy);
    }

private:
    static constexpr int Unlisted = -1;
    struct Node {
        uint32_t State = 0; // m_Open or m_Closed; all else is left over from earlier searches
        int GCost, FCost;
        int CameFrom;
        int Place; // in the list of open cells
    };
    struct Waiting {
        int Place, Next;
    };

    void Begin(int cells, int leastCost);
    void Improve(int index, const Node& node);
    int TakeNext();
    void Rank(int place, int fCost);
    void MarkDue(int place);

    std::vector<Node> m_Nodes;
    uint32_t m_Open = 0, m_Closed = 1;
    std::vector<int> m_List; // of the open cells
    // Costs only ever rise. So the places in the list wait in a chain for each cost, and only those whose turn has come
    // are put in order, as bits. What has changed since is still among them and passed over.
    std::vector<Waiting> m_Waiting;
    std::vector<int> m_FirstOfCost; // counted from the least
    std::vector<uint64_t> m_Due;
    size_t m_FirstDue = 0; // no bit is set before this word
    int m_LeastCost = 0, m_Cost = 0;
    std::vector<Int2> m_Path;
    int m_CellsSearched = 0;
};

} // namespace Dusktide
