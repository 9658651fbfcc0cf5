/*
 * Moves everything that travels under its own power and then brings the data that hangs on
 * position up to date. Path walkers share one routine that picks the target, takes a step and
 * advances along the path; they differ only in how the step is made. Agents walk with the velocity
 * that ORCASystem left in velocity_, the others head straight for their target. LastTranslation
 * holds the position from the end of the previous update, so whatever compares against it has to
 * run before MeasureSpeed overwrites it.
 */
#include "battle/movement/MoveSystem.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/BulletData.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/movement/PathFollowSystem.h"
#include "battle/movement/VehicleData.h"
#include "battle/render/EightDir.h"
#include "battle/units/StaticUnit.h"
#include "battle/units/TransportCarrier.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

#include <utility>

namespace Dusktide {
namespace {

// In seconds, spent within one and the same cell.
constexpr float PatienceWhenStuck = 3;
constexpr float SortingInterval = 0.15f;

// Holds references into the components of one entity, so it must not outlive the call it is made
// for.
struct Walker {
    Engine::Entity Entity;
    PathFollow& Follow;
    const Buffer<PathPos>& Path;
    Translation& At;
    Engine::Scale& Scale;
};

// A path cell is reached by entering it, not at its centre. Whoever is on the last leg but no longer in the last cell
// needs a new path first.
template <class Step> void Walk(const Walker& walker, float dt, bool asksWhenStuck, const Step& step) {
    auto& [entity, follow, path, at, scale] = walker;
    if (!follow.StartFollow) return;
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    Int2 cell = grid.GetXY(at.Value);
    grid.ValidateGridPosition(cell.X, cell.Y);
    follow.PathNodeIndex = PathFollowSystem::NodeIndex(follow, path);
    const Float2 target = PathFollowSystem::TargetPoint(grid, follow, path);
    const Int2 targetCell = grid.GetXY(target);
    // Pushed out of the last cell, it might have a wall between itself and EndWorldPos. It asks
    // for a whole new path and takes no step in this frame.
    if (follow.PathNodeIndex < 0 && targetCell != cell)
        return Commands().Add(entity, PathFindingParams{cell, targetCell, follow.EndWorldPos, false});

    at.Value = step(target);

    follow.StuckTime = grid.GetXY(at.Value) == cell ? follow.StuckTime + dt : 0;
    // Only a way to the next path cell is asked for, and Continue joins it to the rest of the old
    // path. Resetting the time keeps the request from being repeated every frame.
    if (asksWhenStuck && follow.StuckTime > PatienceWhenStuck && follow.PathNodeIndex >= 0 && targetCell != cell) {
        Commands().Add(entity, PathFindingParams{cell, targetCell, follow.EndWorldPos, true});
        follow.StuckTime = 0;
    }
    // The path is stored from end to start, so going on means counting down; after index 0 comes
    // -1, which stands for EndWorldPos. The cell is the one from before the step, so a cell just
    // entered counts in the next frame.
    if (follow.PathNodeIndex >= 0 && targetCell == cell) --follow.PathNodeIndex;

    // With the next point straight above or below it, it looks where the path ends.
    const bool isBeside = std::abs(target.X - at.Value.X) >= 0.01f;
    MoveSystem::ComputeLookAt(scale.Value, isBeside ? Float3{target.X, target.Y} : follow.EndWorldPos, at.Value);
}

Float3 Ahead(Float3 position, Float2 velocity, float dt) {
    return {position.X + velocity.X * dt, position.Y + velocity.Y * dt, position.Z};
}

Float2 VelocityTo(Float2 target, Float3 position, const SpeedData& speed) {
    return NormalizeSafe(target - position.Xy()) * speed.Value();
}

// Tries the full step first, then each axis by itself, which makes a walker slide along a wall. If
// both axes are free but the diagonal cell is not, aside equals the blocked point again and the
// last test keeps the walker where it is.
Float3 Stride(const NativeGrid<GridNode>& grid, Float2 velocity, float dt, Float3 position) {
    if (velocity == Float2()) return position;
    const auto isWalkable = [&](Float3 at) { return grid.GetGridObject(grid.GetXY(at)).IsWalkable; };
    const Float3 ahead = Ahead(position, velocity, dt);
    if (isWalkable(ahead)) return ahead;
    if (!grid.IsValidate(ahead)) return position;

    Float3 aside = position;
    if (isWalkable({ahead.X, position.Y})) aside.X = ahead.X;
    if (isWalkable({position.X, ahead.Y})) aside.Y = ahead.Y;
    return isWalkable(aside) ? aside : position;
}

} // namespace

void MoveSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    const float dt = TimeSystem::DeltaTime();
    WalkPaths(dt);
    GoStraight(dt);
    // Taken after both kinds of movement, because ORCASystem chooses the cell and builds its lines
    // from position_.
    ForEach([](ORCA::ORCAAgent& agent, const Translation& at) { agent.position_ = at.Value.Xy(); });
    KeepOnMap();
    if ((m_SinceSorting += dt) > SortingInterval) SortByDepth();
    // The turn is worked out from distance over time, which a halted clock would make a division
    // by zero.
    if (dt > 0) TurnVehicles(dt);
    MeasureSpeed(dt);
}

// The three queries exclude one another through ORCAAgent and IgnoreCollision, so nobody is moved
// twice here. An agent goes by the first one and is stopped by walls even if it has
// IgnoreCollision.
void MoveSystem::WalkPaths(float dt) {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    ForEach(Without<Dead, Dizziness, ElectricShock, ForceMove>,
            [&](Entity entity, PathFollow& follow, const Buffer<PathPos>& path, Translation& at, Scale& scale,
                const ORCA::ORCAAgent& agent) {
                // The target is ignored for the step, since velocity_ already leads there around
                // comrades. It still decides the progress along the path and the facing.
                Walk({entity, follow, path, at, scale}, dt, true,
                     [&](Float2) { return ComputePosWithBlock(grid, agent.velocity_, dt, at.Value); });
            });
    ForEach(Without<ORCA::ORCAAgent, IgnoreCollision, ForceMove>,
            [&](Entity entity, PathFollow& follow, const Buffer<PathPos>& path, Translation& at, Scale& scale,
                const SpeedData& speed) {
                Walk({entity, follow, path, at, scale}, dt, false, [&](Float2 target) {
                    return ComputePosWithBlock(grid, VelocityTo(target, at.Value, speed), dt, at.Value);
                });
            });
    ForEach(With<IgnoreCollision>, Without<ORCA::ORCAAgent>,
            [&](Entity entity, PathFollow& follow, const Buffer<PathPos>& path, Translation& at, Scale& scale,
                const SpeedData& speed) {
                Walk({entity, follow, path, at, scale}, dt, false,
                     [&](Float2 target) { return Ahead(at.Value, VelocityTo(target, at.Value, speed), dt); });
            });
}

void MoveSystem::GoStraight(float dt) {
    ForEach(Without<ORCA::ORCAAgent, PathFollow>,
            [=](Translation& at, const DirectionData& direction, const SpeedData& speed) {
                at.Value += direction.Value * (speed.Value() * dt);
            });
    ForEach(With<DirectionData>,
            [=](Translation& at, const ORCA::ORCAAgent& agent) { at.Value = Ahead(at.Value, agent.velocity_, dt); });
}

void MoveSystem::KeepOnMap() {
    const Float2 min = MapSystem::Area.Min(), max = MapSystem::Area.Max();
    // Whoever leaves at one edge comes in exactly at the opposite one, without the overshoot: with
    // a range of 0 to 100, 100.4 becomes 0.
    const auto wrap = [](float at, float min, float max) { return at > max ? min : at < min ? max : at; };
    ForEach(With<VehicleData>, [=](Translation& at) {
        at.Value.X = wrap(at.Value.X, min.X, max.X);
        at.Value.Y = wrap(at.Value.Y, min.Y, max.Y);
    });
    ForEach([=](Entity entity, BulletData& bullet, const SpeedData& speed, const Translation& translation) {
        const Float2 at = translation.Value.Xy();
        // Adds up the way flown frame by frame, not the distance from the muzzle. A MaxDistance of
        // -1 means no limit.
        bullet.AlreadyMoveDistance += Distance(at, speed.LastTranslation.Xy());
        const bool isOutside = at.X < min.X || at.X > max.X || at.Y < min.Y || at.Y > max.Y;
        const bool isSpent = bullet.MaxDistance != -1 && bullet.AlreadyMoveDistance > bullet.MaxDistance;
        if (isOutside || isSpent) DestroyCommands().Destroy(entity);
    });
}

// What stands lower on the screen is drawn in front.
void MoveSystem::SortByDepth() {
    m_SinceSorting = 0;
    // Depth follows from Y alone, so an entity that matches both queries gets the same value
    // twice. Between two sortings the steps keep the old Z.
    const auto sort = [](Translation& at) { at.Value.Z = at.Value.Y * Constant::YRatio; };
    ForEach(With<SpeedData>, Without<StaticUnit>, sort);
    ForEach(WithAny<VehicleData, TransportCarrier>, sort);
}

void MoveSystem::TurnVehicles(float dt) {
    ForEach([=](SpriteUv& sprite, const Translation& at, const SpeedData& speed, const EightDir& dirs) {
        if (speed.Value() == 0) return;
        constexpr float least = 0.1f; // of its own speed
        // As a share of full speed, so the threshold holds for slow and fast alike. A way of
        // (0.05, 0.95) gives x = 0 and y = 1, hence Up. Below the threshold on both axes the
        // middle entry is the present sprite, which therefore stays.
        const Float2 way = (at.Value - speed.LastTranslation).Xy() / (dt * speed.Value());
        const int x = way.X > least ? 1 : way.X < -least ? -1 : 0, y = way.Y > least ? 1 : way.Y < -least ? -1 : 0;
        const SpriteUv* const sprites[3][3] = {{&dirs.LeftDown, &dirs.Left, &dirs.LeftUp},
                                               {&dirs.Down, &sprite, &dirs.Up},
                                               {&dirs.RightDown, &dirs.Right, &dirs.RightUp}};
        sprite = *sprites[x + 1][y + 1];
    });
}

// Last of all: what others move later in the frame counts for the next one.
void MoveSystem::MeasureSpeed(float dt) {
    ForEach([=](SpeedData& speed, const Translation& at) {
        if (dt > 0) speed.SpeedTest = Distance(at.Value.Xy(), speed.LastTranslation.Xy()) / dt;
        speed.Last2Translation = speed.LastTranslation;
        speed.LastTranslation = at.Value;
    });
}

// A blast may take somebody farther at once than a wall is thick: a cell.
Float3 MoveSystem::ComputePosWithBlock(const NativeGrid<GridNode>& grid, Float2 velocity, float dt, Float3 position) {
    constexpr float longestStride = 0.9f;
    // Rounds up, with at least one stride. A speed of 20 for 0.1 seconds covers 2, which makes 3
    // strides of about 0.67.
    const int strides = std::max(-FloorToInt(-Length(velocity) * dt / longestStride), 1);
    const float part = dt / static_cast<float>(strides);
    for (int i = 0; i < strides; ++i) {
        const Float3 before = std::exchange(position, Stride(grid, velocity, part, position));
        // A further stride from the same place with the same velocity would be blocked in the same
        // way.
        if (position == before) break;
    }
    return position;
}

} // namespace Dusktide

SYSTEM(Dusktide::MoveSystem)
