#include "battle/map/Regions.h"

namespace Dusktide {

void Regions::Update(const PathCosts& ground) {
    if (ground == m_Ground) return;
    m_Ground = ground;
    m_RegionOf.assign(ground.Count(), 0);
    int regions = 0;
    for (int cell = 0; cell < ground.Count(); ++cell)
        if (ground[cell] != PathCosts::Blocked && !m_RegionOf[cell]) Fill(cell, ++regions);
}

void Regions::Fill(int from, int region) {
    m_RegionOf[from] = region;
    m_Filling = {from};
    while (!m_Filling.empty()) {
        const int cell = m_Filling.back();
        m_Filling.pop_back();
        for (Int2 step : PathSearch::Neighbors) {
            const int next = cell + step.X + step.Y * m_Ground.Width;
            if (m_Ground[next] == PathCosts::Blocked || m_RegionOf[next]) continue;
            m_RegionOf[next] = region;
            m_Filling.push_back(next);
        }
    }
}

// Whoever stands in a wall may step out on any side.
bool Regions::IsReachable(Int2 from, Int2 to) const {
    const int start = m_Ground.IndexOf(from), region = m_RegionOf[m_Ground.IndexOf(to)];
    return m_RegionOf[start] == region ||
           std::any_of(std::begin(PathSearch::Neighbors), std::end(PathSearch::Neighbors),
                       [&](Int2 step) { return m_RegionOf[start + step.X + step.Y * m_Ground.Width] == region; });
}

} // namespace Dusktide
