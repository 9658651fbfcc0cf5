#pragma once

#include "battle/map/NativeGrid.h"
#include "battle/movement/PathFollow.h"
#include "engine/ecs/System.h"

namespace Dusktide {

// Gives everybody who is on the way the velocity they would like to have.
class PathFollowSystem final : public System {
public:
    // -1: nothing is left of the path but the way to its exact end.
    static int NodeIndex(const PathFollow& follow, const Buffer<PathPos>& path) {
        return follow.PathNodeIndex < path.Length() ? std::max(follow.PathNodeIndex, -1) : -1;
    }
    static Float2 TargetPoint(const NativeGrid<GridNode>& grid, const PathFollow& follow, const Buffer<PathPos>& path) {
        const int node = NodeIndex(follow, path);
        return node < 0 ? follow.EndWorldPos.Xy() : grid.GetCenter(path[node].Value);
    }

private:
    void OnUpdate() override;
};

} // namespace Dusktide
