/*
 * Holds PathSearch to the answer of a slow A* that can be checked by reading. Both get the same
 * random grids and must return the same cells in the same order, so the way ties are settled is
 * part of the rule, not just the cost. Paths run from the far end back to the start.
 */
#include "battle/movement/PathSearch.h"

#include "engine/core/Random.h"

#include <climits>
#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// The rule as it reads, with nothing done to make it fast.
std::vector<Int2> FindPlainly(const PathCosts& costs, Int2 start, Int2 end) {
    constexpr Int2 neighbors[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}};
    std::vector<int> g(costs.Count(), INT_MAX), from(costs.Count(), -1), open{costs.IndexOf(start)};
    std::vector<bool> closed(costs.Count());
    // Worked out afresh from g, so a cell that gets cheaper needs no new sorting. It is asked of
    // open cells, whose g is set, so INT_MAX never enters the sum.
    const auto f = [&](int index) { return g[index] + PathSearch::CalcHCost(costs.CellAt(index), end); };
    g[open[0]] = 0;
    int last = -1;
    while (!open.empty()) {
        // The first of equal cells wins, and the last open cell then fills the gap. Another way of
        // removing would settle later ties differently and change the path.
        const auto least = std::min_element(open.begin(), open.end(), [&](int a, int b) { return f(a) < f(b); });
        const int current = *least;
        if (current == costs.IndexOf(end)) break;
        *least = open.back();
        open.pop_back();
        closed[current] = true;
        for (Int2 step : neighbors) {
            const Int2 cell = costs.CellAt(current) + step;
            const int index = costs.IndexOf(cell);
            if (closed[index] || costs[index] == PathCosts::Blocked) continue;
            const int cost = g[current] + PathSearch::CalcHCost(costs.CellAt(current), cell) + costs[index];
            // At equal cost the earlier parent stays.
            if (cost >= g[index]) continue;
            if (g[index] == INT_MAX) open.push_back(index);
            g[index] = cost;
            from[index] = current;
            last = index;
        }
    }
    // An end that was never reached leaves last at the cell improved most recently, and the path
    // leads there instead. If no cell was improved, it is -1 and the path is empty.
    if (from[costs.IndexOf(end)] >= 0) last = costs.IndexOf(end);
    std::vector<Int2> path;
    for (int at = last; at >= 0; at = from[at]) path.push_back(costs.CellAt(at));
    return path;
}

TEST(PathSearch, TakesTheVeryWayThatTheRuleSays) {
    Random random(7);
    PathSearch search; // one for all: an earlier search must not show
    PathCosts costs;
    for (int round = 0; round < 400; ++round) {
        const Int2 size{random.Int(2, 30), random.Int(2, 30)};
        const int walls = random.Int(0, 60), crowds = random.Int(0, 40);
        costs.Reset(size.X, size.Y);
        for (int y = 0; y < size.Y; ++y)
            for (int x = 0; x < size.X; ++x)
                costs[costs.IndexOf({x, y})] = random.Percent(walls)    ? PathCosts::Blocked
                                               : random.Percent(crowds) ? random.Int(1, 6) * 5
                                                                        : 0;
        const Int2 start{random.Int(0, size.X), random.Int(0, size.Y)},
            end{random.Int(0, size.X), random.Int(0, size.Y)};
        if (start == end) continue;
        const auto path = search.Find(costs, start, end);
        EXPECT_EQ(std::vector(path.begin(), path.end()), FindPlainly(costs, start, end)) << "round " << round;
    }
}

} // namespace
} // namespace Dusktide
