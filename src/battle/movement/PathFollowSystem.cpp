/*
 * Tells each agent where it would like to go and how fast it may; ORCASystem bends that wish into
 * velocity_, and MoveSystem walks it. Agents on a path aim at their next target point, those with
 * DirectionData keep straight on.
 */
#include "battle/movement/PathFollowSystem.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {

void PathFollowSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    const float dt = TimeSystem::DeltaTime();
    ForEach(Without<Dead, Dizziness, ElectricShock>,
            [&](ORCA::ORCAAgent& agent, const Translation& at, const PathFollow& follow, const SpeedData& speed,
                const Buffer<PathPos>& path) {
                if (!follow.StartFollow) return;
                agent.maxSpeed_ = std::max(speed.Value(), 0.0f); // slowed by several at once, nobody walks backwards
                const Float2 way = TargetPoint(grid, follow, path) - at.Value.Xy();
                // Whoever ran past his goal would turn round, and do so again.
                const float pace = dt > 0 ? std::min(agent.maxSpeed_, Length(way) / dt) : agent.maxSpeed_;
                // At 0.1 from the target with dt 0.05 and a top speed of 4, the pace is 2, so the
                // step ends right on it.
                agent.prefVelocity_ = NormalizeSafe(way) * pace;
            });
    ForEach([](ORCA::ORCAAgent& agent, const DirectionData& direction, const SpeedData& speed) {
        agent.maxSpeed_ = speed.Value();
        // Takes DirectionData to be of length 1; a longer one would ask for more than maxSpeed_.
        agent.prefVelocity_ = direction.Value.Xy() * agent.maxSpeed_;
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::PathFollowSystem)
