#pragma once

#include "battle/map/NativeGrid.h"
#include "engine/ecs/System.h"

namespace Dusktide {

// Moves whoever walks, drives or flies by itself, and keeps them out of walls. Pushes and jumps are done elsewhere.
class MoveSystem final : public System {
public:
    // Units are drawn facing left.
    static constexpr Float3 LookAtLeftScale{1, 1, 1}, LookAtRightScale{-1, 1, 1};

    // One step; along a wall where it can't go straight on.
    static Float3 ComputePosWithBlock(const NativeGrid<GridNode>& grid, Float2 velocity, float dt, Float3 position);
    // Whoever jostles right above or below its target would turn all the time, so it stays as it is.
    static void ComputeLookAt(Float3& scale, Float3 target, Float3 position) {
        constexpr float beside = 0.1f;
        if (std::abs(target.X - position.X) >= beside)
            scale = target.X < position.X ? LookAtLeftScale : LookAtRightScale;
    }

private:
    void OnUpdate() override;
    void WalkPaths(float dt);
    void GoStraight(float dt);
    void KeepOnMap();
    void SortByDepth();
    void TurnVehicles(float dt);
    void MeasureSpeed(float dt);

    float m_SinceSorting = 0;
};

} // namespace Dusktide
