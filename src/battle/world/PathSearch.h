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

    // From the end back to the start. When the end can't be reached: from the cell that was improved last. Empty when
    // no step is possible at all.
    std::span<const Int2> Find(const PathCosts& costs, Int2 start, Int2 end);

    static int CalcHCost(Int2 a, Int2 b) {
        const int dx = std::abs(a.X - b.X), dy = std::abs(a.Y - b.Y);
        return MOVE_DIAGONAL_COST * std::min(dx, dy) + MOVE_STRAIGHT_COST * std::abs(dx - dy);
    }

private:
    static constexpr int Closed = -1, Unlisted = -2; // instead of a place
    struct Node {
        uint32_t Search = 0; // what an earlier search has left counts for nothing
        int GCost, FCost;
        int CameFrom;
        int Place; // in the open list
    };

    void Begin(int cells);
    void Improve(int index, const Node& node);
    int TakeNext();
    void Rank(int place);

    std::vector<Node> m_Nodes;
    std::vector<int> m_Open;
    std::vector<uint64_t> m_Ranking; // cost and place of all open cells, least first; outdated entries among them
    std::vector<Int2> m_Path;
    uint32_t m_Search = 0;
};

} // namespace Dusktide
