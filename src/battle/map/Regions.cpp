/*
 * Numbers the connected parts of the path-finding grid, so that asking for a way means comparing
 * numbers instead of searching. Update floods the grid again when its count of changes differs,
 * and has to run before the questions are asked. Doors join the parts on both sides, as they are
 * passable.
 */
#include "battle/map/Regions.h"

namespace Dusktide {

void Regions::Update(const NativeGrid<GridNode>& grid) {
    if (m_Changes == grid.Changes) return;
    m_Changes = grid.Changes;
    m_Ground.Reset(grid.Width, grid.Height);
    for (int y = 0; y < grid.Height; ++y)
        for (int x = 0; x < grid.Width; ++x)
            if (grid.GetGridObject(x, y).IsPassable()) m_Ground[m_Ground.IndexOf({x, y})] = 0;
    // 0 means no region, so the numbers begin at 1.
    m_RegionOf.assign(m_Ground.Count(), 0);
    int regions = 0;
    for (int cell = 0; cell < m_Ground.Count(); ++cell)
        if (m_Ground[cell] != PathCosts::Blocked && !m_RegionOf[cell]) Fill(cell, ++regions);
}

void Regions::Fill(int from, int region) {
    m_RegionOf[from] = region;
    m_Filling = {from};
    while (!m_Filling.empty()) {
        const int cell = m_Filling.back();
        m_Filling.pop_back();
        for (Int2 step : PathSearch::Neighbors) {
            // No bounds check here: it relies on a blocked border round the cells in m_Ground.
            const int next = cell + step.X + step.Y * m_Ground.Width;
            if (m_Ground[next] == PathCosts::Blocked || m_RegionOf[next]) continue;
            // Marked when pushed, not when popped, so no cell is pushed twice.
            m_RegionOf[next] = region;
            m_Filling.push_back(next);
        }
    }
}

bool Regions::Contains(Int2 cell) const {
    return cell.X >= 0 && cell.Y >= 0 && cell.X + 2 < m_Ground.Width &&
           m_Ground.IndexOf({-1, cell.Y + 1}) < m_Ground.Count();
}

// Whoever stands in a wall may step out on any side.
bool Regions::IsReachable(Int2 from, Int2 to) const {
    if (!Contains(from) || !Contains(to)) return false;
    const int start = m_Ground.IndexOf(from), region = m_RegionOf[m_Ground.IndexOf(to)];
    // Without this, a target in a wall would match a start in a wall, both being 0.
    if (!region) return false;
    return m_RegionOf[start] == region ||
           std::any_of(std::begin(PathSearch::Neighbors), std::end(PathSearch::Neighbors),
                       [&](Int2 step) { return m_RegionOf[start + step.X + step.Y * m_Ground.Width] == region; });
}

Int2 Regions::NearestReachable(Int2 from, Int2 to) const {
    const auto square = [](int x) { return x * x; };
    Int2 nearest = from;
    int least = square(from.X - to.X) + square(from.Y - to.Y);
    // A ring's cells are at least its number away: after a corner of ring 2, at 8, ring 3 begins
    // at 9 and can't be nearer. If nothing better is found, the answer is from.
    for (int ring = 0; square(ring) < least; ++ring)
        for (int y = to.Y - ring; y <= to.Y + ring; ++y) {
            // Top and bottom rows are walked whole, the others only at their two ends. Ring 0 gets
            // step 1, as 0 would loop forever.
            const int step = std::abs(y - to.Y) == ring ? 1 : 2 * ring;
            for (int x = to.X - ring; x <= to.X + ring; x += step) {
                const int distance = square(x - to.X) + square(y - to.Y);
                if (distance >= least || !IsReachable(from, {x, y})) continue;
                nearest = {x, y};
                least = distance;
            }
        }
    return nearest;
}

} // namespace Dusktide
