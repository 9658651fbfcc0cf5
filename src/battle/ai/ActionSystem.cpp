/*
 * Carries out the action component that a unit holds: standing, strolling or chatting while idle,
 * running to a drawn point, or going where an ActionTrend points. Walks are asked for, not done
 * here: the code adds PathFindingParams and then watches PathFollow, whose EndWorldPos tells which
 * goal the current way belongs to and whose StartFollow starts or stops it. The same update lets
 * passengers out of vehicles through events and moves bodies that fly through the air. Nothing
 * runs until MapSystem::DataValid is set, since walks and exits are looked up in the path finding
 * grid.
 */
#include "battle/ai/ActionSystem.h"

#include "battle/ai/Action.h"
#include "battle/combat/Dead.h"
#include "battle/effects/BubbleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitFactory.h"
#include "battle/world/ReadOnlyVariableData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "framework/debug/Log.h"
#include "tables/Constant.h"

namespace Dusktide {

using KorvaneFramework::Log;

namespace {

// Seconds until a human draws his next idle behavior.
constexpr float LongestIdleBehavior = 15;
constexpr int MostDraws = 16; // for a free cell; then it tries again in the next frame
// An exit with this many units around it is passed over; with two there, one more may still get
// out.
constexpr int CrowdedExit = 3;

const NativeGrid<GridNode>& Grid() { return MapSystem::PathFindingGrid; }

// ClosetDistance is held against a squared distance, and Z doesn't count.
bool IsAt(Float3 at, Float3 point) { return DistanceSq(at.Xy(), point.Xy()) < Constant::ClosetDistance; }

// Until PathFollow shows the new end, callers must take its data as that of an earlier way.
void AskForPath(Entity entity, Float3 from, Float3 to) {
    Commands().Add(entity, PathFindingParams{Grid().GetXY(from), Grid().GetXY(to), to, false});
}

// Somewhere in the inner part of a cell.
Float3 PointInCell(Int2 cell, Random& random) {
    const float size = Grid().CellSize;
    const Float3 corner = Grid().GetWorldPosition(cell.X, cell.Y);
    // With a cell size of 2, draws of 0.5 and 0.9 land 1.0 and 1.8 from the corner.
    const float x = random.Float(0.1f, 0.9f), y = random.Float(0.1f, 0.9f);
    return corner + Float3{x * size, y * size, 0};
}

// If the home has walkable cells, a random one becomes the goal of a path request; otherwise the
// unit just shifts within its own cell.
void Wander(Entity entity, Float3 at, const BelongBuilding& home, PathFollow& follow, Random& random) {
    const auto* cells = TryGet<Buffer<WalkableCell>>(home.Building);
    if (cells && !cells->Empty()) {
        const Int2 cell = (*cells)[random.Int(0, cells->Length())].Pos;
        return AskForPath(entity, at, Grid().GetWorldPosition(cell.X, cell.Y));
    }
    const Float3 to = PointInCell(Grid().GetXY(at), random);
    if (!Grid().IsValidate(to)) return Log::Error("不合格的点位");
    // No path is asked for inside one's own cell: the goal goes straight into PathFollow, with -1
    // in place of a path node.
    follow.PathNodeIndex = -1;
    follow.EndWorldPos = {to.X, to.Y, 0};
    follow.StartFollow = true;
}

} // namespace

void ActionSystem::DeployPassengerEvent::Action() const {
    UnitFactory::SpawnUnitEntity(Constant::HumanTeamId, UnitId, Pos);
}

void ActionSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    const float dt = TimeSystem::DeltaTime();
    Idle(dt);
    Escape();
    Obey();
    DeployPassengers();
    FlyBodies(dt);
}

void ActionSystem::Idle(float dt) {
    // Idle zombies draw no behavior. They are stopped in each update, which also ends a walk left
    // over from an earlier action.
    ForEach(With<ZombieData, IdleAction>, Without<Dead>, [](UnitData& unit, PathFollow& follow) {
        follow.StartFollow = false;
        unit.SwitchAnim(UnitAnimType::Idle);
    });
    ForEach(With<HumanData>, Without<Dead>,
            [=](Entity entity, UnitData& unit, IdleAction& idle, PathFollow& follow, const BelongBuilding& home,
                const Translation& at, const SpeedData& speed, Random& random) {
                idle.BehaviorTime += dt;
                if (idle.BehaviorTime > LongestIdleBehavior) {
                    idle.BehaviorTime = 0;
                    follow.StartFollow = false;
                    // Int leaves out its upper bound, so the draw gives 0 to 2: Stand, Walk or
                    // Talk.
                    idle.BehaviorType =
                        idle.IsJustStand ? IdleBehaviorType::Stand : static_cast<IdleBehaviorType>(random.Int(0, 3));
                    idle.IsExecute = false;
                }
                // True just in the first update of a behavior, so that the stroll and the bubble
                // start once and not in each frame.
                const bool begins = !idle.IsExecute;
                idle.IsExecute = true;
                if (idle.BehaviorType == IdleBehaviorType::Walk) {
                    if (begins) return Wander(entity, at.Value, home, follow, random);
                    // Until the path is there, its end is still the one of the walk before.
                    if (!follow.StartFollow) return;
                    if (!IsAt(at.Value, follow.EndWorldPos))
                        return unit.SwitchAnim(speed.SpeedTest > 0.1f ? UnitAnimType::Move : UnitAnimType::Idle);
                    // Puts the time at 16 against the limit of 15, so the next update draws a new
                    // behavior instead of waiting out the rest.
                    idle.BehaviorTime = LongestIdleBehavior + 1;
                    follow.StartFollow = false;
                    return;
                }
                if (idle.BehaviorType == IdleBehaviorType::Stand) follow.StartFollow = false;
                if (idle.BehaviorType == IdleBehaviorType::Talk && begins) {
                    const int emoji = random.Int(0, 1 << 16);
                    BubbleSystem::CreateBubble(entity, ReadOnlyVariableData::IdleEmojis, emoji, random.Float(3, 6));
                }
                unit.SwitchAnim(UnitAnimType::Idle);
            });
}

// Nobody does yet: no rule raises the score of EscapeEvaluate.
void ActionSystem::Escape() {
    ForEach(Without<Dead>,
            [](Entity entity, EscapeAction& escape, const PathFollow& follow, const Translation& at, Random& random) {
                for (int draw = 0; draw < MostDraws && !escape.HasAim; ++draw) {
                    // Draws from the lower half of each axis: a grid 20 wide gives X from 0 to 9.
                    // The minimum of 1 keeps the range from being empty when a side is a single
                    // cell.
                    const Int2 half{std::max(Grid().Width / 2, 1), std::max(Grid().Height / 2, 1)};
                    const Int2 cell{random.Int(0, half.X), random.Int(0, half.Y)};
                    if (!Grid().GetGridObject(cell).IsWalkable) continue;
                    escape.EscapePos = PointInCell(cell, random);
                    escape.HasAim = true;
                }
                const bool walking = follow.PathNodeIndex != -1 && follow.StartFollow;
                // Asks again whenever the unit neither walks nor has arrived, so a request that
                // came to nothing is made anew.
                if (!escape.HasAim || walking || IsAt(at.Value, escape.EscapePos)) return;
                AskForPath(entity, at.Value, escape.EscapePos);
            });
}

// An order goes through three stages: ask for a path, wait until PathFollow ends at the ordered
// point, then watch for the arrival. Giving up and arriving both set the score to 0 and remove
// ActionTrend, so that another action can win.
void ActionSystem::Obey() {
    const float dt = TimeSystem::DeltaTime();
    ForEach(Without<Dead>, [dt](Entity entity, ObeyAction& obey, ObeyEvaluate& evaluate, PathFollow& follow,
                                ActionTrend& order, const Translation& at, const PathFindingParams* request) {
        // Just a positive time counts down, so -1 never runs out. With 0.5 left and 0.2 per frame
        // it goes 0.3, 0.1, -0.1, and the order is dropped in the third frame.
        if (order.Time > 0 && (order.Time -= dt) <= 0) { // something keeps it from getting there
            evaluate.Score = 0;
            return Commands().Remove<ActionTrend>(entity);
        }
        if (!obey.IsExecuting) {
            AskForPath(entity, at.Value, order.Value);
            obey.IsExecuting = true;
            follow.StartFollow = false; // not on along its earlier way
            return;
        }
        if (DistanceSq(order.Value.Xy(), follow.EndWorldPos.Xy()) > 0.001f) {
            // The order has moved on, or he has been sent back to where he was going before.
            if (!request) obey.IsExecuting = false;
            return;
        }
        if (!IsAt(at.Value, follow.EndWorldPos)) return;
        evaluate.Score = 0;
        follow.StartFollow = false;
        Commands().Remove<ActionTrend>(entity);
    });
}

// A blocked exit isn't counted, so the next one can let out several at once.
void ActionSystem::DeployPassengers() {
    ForEach([this](Buffer<Passenger>& passengers, const Buffer<VehicleExitPoint>& exits, const Translation& at) {
        int exit = 0;
        // Backward, because RemoveAt shifts those behind i, which have been looked at already.
        for (int i = passengers.Length() - 1; i >= 0 && exit < exits.Length(); --i) {
            const Passenger passenger = passengers[i];
            if (!passenger.Deploy) continue;
            for (int k = exit; k < exits.Length(); ++k) {
                const Float3 out = at.Value + exits[k].Value;
                if (!Grid().GetGridObject(Grid().GetXY(out)).IsWalkable) continue;
                // The exit's turn is used up even if it proves crowded below. With exit 0 blocked
                // and exit 1 free, the count is 1 after the first passenger, so the second starts
                // at exit 1 and uses it again.
                ++exit;
                const int key = QuadrantSystem::GetStandardPosHashMapKey(out);
                if (QuadrantSystem::EntityNativeMultiHashMap[key].size() >= CrowdedExit) continue;
                m_OnDeployPassengerEvents.Add({passenger.UnitId, out, passenger.AddToGoal});
                passengers.RemoveAt(i);
                break;
            }
        }
    });
}

// It spins about its middle and grows, as if it came toward the viewer.
void ActionSystem::FlyBodies(float dt) {
    constexpr float speed = 10, spin = 10, growth = 0.5f;
    ForEach([=](const FlyingBody& body, Translation& at, Rotation& rotation, Scale& scale, const BoneData* bones) {
        at.Value += body.FlyingDir * (speed * dt);
        const Quaternion before = rotation.Value;
        rotation.Value = before * Quaternion::RotateZ(spin * dt);
        // Growth is taken from the current size, so it compounds: at 0.1 s per frame, 1 becomes
        // 1.05 and then 1.1025.
        scale.Value += scale.Value * (growth * dt);
        if (!bones || dt <= 0) return;
        // This vector points from the middle down to the origin at the feet, so the sum below
        // makes up for what the turn would move the middle. With the head 2 up at scale 1, a
        // quarter turn to the left from upright adds (1, 1) to the position, and the middle stays
        // 1 above where the feet were.
        const Float3 middle{0, -0.5f * bones->HeadPos.Y * scale.Value.Y, 0};
        at.Value += rotation.Value * middle - before * middle;
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::ActionSystem)
