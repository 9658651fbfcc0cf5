#pragma once

#include "battle/movement/PathSearch.h"

namespace Dusktide {

// Tells without a search whether any way leads from one cell to another.
class Regions {
public:
    void Update(const PathCosts& ground); // costs nothing while the same cells are blocked
    bool IsReachable(Int2 from, Int2 to) const;

private:
    void Fill(int from, int region);

    PathCosts m_Ground;
    std::vector<int> m_RegionOf;
    std::vector<int> m_Filling;
};

} // namespace Dusktide
