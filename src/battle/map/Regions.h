#pragma once

#include "battle/map/NativeGrid.h"
#include "battle/movement/PathSearch.h"

namespace Dusktide {

// Tells without a search whether any way leads from one cell to another.
class Regions {
public:
    void Update(const NativeGrid<GridNode>& grid); // does nothing while the grid stays as it is
    bool IsReachable(Int2 from, Int2 to) const;
    Int2 NearestReachable(Int2 from, Int2 to) const; // `to` itself, or as near to it as any way leads
    const PathCosts& Ground() const { return m_Ground; }

private:
    void Fill(int from, int region);
    bool Contains(Int2 cell) const;

    int m_Changes = -1; // of the grid, when it was last looked at
    PathCosts m_Ground; // without anybody on it
    std::vector<int> m_RegionOf;
    std::vector<int> m_Filling;
};

} // namespace Dusktide
