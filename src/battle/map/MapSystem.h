#pragma once

#include "battle/map/Regions.h"
#include "engine/ecs/System.h"

namespace Dusktide {

// The battlefield of the running level: where one can walk and what blocks sight. Everything that needs it does nothing
// while DataValid is false.
class MapSystem final : public System {
public:
    static inline NativeGrid<GridNode> PathFindingGrid;
    static inline NativeGrid<GridNode> WallGrid;
    static inline Rect Area; // vehicles that leave it come back on the other side, bullets are gone
    static inline bool DataValid = false;
    static inline Dusktide::Regions Regions; // of the path-finding grid

    static bool CanReach(Float3 from, Float3 to); // if need be through doors

    static void SetGrid(NativeGrid<GridNode> pathFindingGrid, NativeGrid<GridNode> wallGrid);
    static void DisposeData(); // until the next level

private:
    void OnUpdate() override;
    void OnDestroy() override { DisposeData(); }
};

} // namespace Dusktide
