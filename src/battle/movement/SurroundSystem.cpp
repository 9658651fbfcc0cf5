#include "battle/ai/Action.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/PathFollowSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

#include <optional>

namespace Dusktide {
namespace {

constexpr float Room = 0.3f; // between two places
// From here on one makes way for the other: on the way to its place, and in a crowd that walks or waits.
constexpr float Touch = 0.4f, Apart = 0.6f;

struct Attacker {
    Engine::Entity Entity;
    Float2 At, Prey; // where it gets at its prey
    Float2 Middle;   // of the prey
    float HalfWidth; // of the same
    float Reach;
};

// Runs round the prey, anticlockwise from below its right end. The second half of the way is the first turned over.
class Outline {
public:
    Outline(Float2 middle, float halfWidth, float distance)
        : m_Middle(middle), m_HalfWidth(halfWidth), m_Distance(distance), m_Bend(Pi * distance),
          m_Half(m_Bend + 2 * halfWidth) {}

    float Length() const { return 2 * m_Half; }
    float WayTo(Float2 at) const {
        Float2 from = at - m_Middle;
        const bool isFirst = from.X > m_HalfWidth || (from.X > -m_HalfWidth && from.Y >= 0);
        if (!isFirst) from = -from;
        const float way = from.X < m_HalfWidth ? m_Bend + m_HalfWidth - from.X
                                               : (std::atan2(from.Y, from.X - m_HalfWidth) + Pi / 2) * m_Distance;
        return isFirst ? way : way + m_Half;
    }
    Float2 At(float way, float outside = 0) const {
        const int turns = FloorToInt(way / m_Half);
        way -= static_cast<float>(turns) * m_Half;
        const float angle = std::min(way, m_Bend) / m_Distance - Pi / 2;
        const Float2 from = Float2{m_HalfWidth - std::max(way - m_Bend, 0.0f), 0} +
                            Float2{std::cos(angle), std::sin(angle)} * (m_Distance + outside);
        return m_Middle + (turns % 2 ? -from : from);
    }

private:
    Float2 m_Middle;
    float m_HalfWidth, m_Distance;
    float m_Bend, m_Half; // lengths: round one end, and of half the way
};

template <class Visit> void ForEachOther(const Attacker& attacker, Float2 around, float radius, const Visit& visit) {
    const Float2 corner{radius, radius};
    QuadrantSystem::ForEachIn(around - corner, around + corner, [&](const QuadrantData& other) {
        const Float2 away = around - other.Pos.Xy();
        if (LengthSq(away) < radius * radius && other.UnitType != UnitType::Other && other.Entity != attacker.Entity)
            visit(other, away);
    });
}

bool IsWalkable(Float2 at) {
    const auto& grid = MapSystem::PathFindingGrid;
    return grid.GetGridObject(grid.GetXY(at)).IsWalkable;
}

// A place belongs to whoever is nearest to it, so two never fight over one.
bool IsFree(Float2 place, const Attacker& attacker) {
    if (!IsWalkable(place)) return false;
    bool isFree = true;
    const float distance = DistanceSq(place, attacker.At);
    ForEachOther(attacker, place, Room,
                 [&](const QuadrantData&, Float2 away) { isFree &= LengthSq(away) >= distance; });
    return isFree;
}

// Toward the nearest free place just within reach, to the left or to the right round the prey.
std::optional<Float2> WayToPlace(const Attacker& attacker) {
    const Outline outline(attacker.Middle, attacker.HalfWidth, std::max(attacker.Reach - 0.1f, Room));
    const int places = std::min(static_cast<int>(outline.Length() / (0.8f * Room)), 32);
    const float step = outline.Length() / static_cast<float>(places);
    const float nearest = std::round(outline.WayTo(attacker.At) / step) * step;
    for (int i = 1; i <= places; ++i) {
        const float side = i % 2 ? -step : step;
        const Float2 place = outline.At(nearest + side * static_cast<float>(i / 2));
        if (!IsFree(place, attacker)) continue;
        if (i <= 3) return place - attacker.At;
        const Float2 round = outline.At(nearest + side, Room);
        return (IsWalkable(round) ? round : outline.At(nearest + side)) - attacker.At;
    }
    return {};
}

// Whoever is nearer to the prey was there first. None pushes back, so a crowd comes to rest. Only the rooted and the
// stunned are passed: to wait behind them would be in vain.
Float2 MakeWay(const Attacker& attacker, float touch) {
    const float distance = DistanceSq(attacker.At, attacker.Prey);
    Float2 way;
    ForEachOther(attacker, attacker.At, touch, [&](const QuadrantData& other, Float2 away) {
        if (DistanceSq(other.Pos.Xy(), attacker.Prey) < distance && !Has<Dizziness>(other.Entity))
            way += NormalizeSafe(away) * (1 - Length(away) / touch);
    });
    return way;
}

// It squeezes through to a free place; while there is none, it keeps well off those before it.
Float2 Wanted(const Attacker& attacker, bool isClosingIn, Float2 alongPath) {
    constexpr float respect = 3;
    const auto toPlace = isClosingIn ? WayToPlace(attacker) : std::nullopt;
    if (toPlace) return NormalizeSafe(*toPlace) + MakeWay(attacker, Touch);
    return NormalizeSafe(isClosingIn ? attacker.Prey - attacker.At : alongPath) + MakeWay(attacker, Apart) * respect;
}

// Of those who take the same way each keeps to a lane of his own, so a horde fills the street. All lanes end at the
// prey. `share` runs from 0 on the right to 1 on the left.
std::optional<Float2> AlongLane(const Attacker& attacker, Float2 from, Float2 to, float share) {
    constexpr float lookAhead = 2, widestLane = 2;
    const float widest = std::min(widestLane, 0.5f * Distance(attacker.At, attacker.Prey));
    const Float2 direction = NormalizeSafe(to - from), left{-direction.Y, direction.X};
    const float gone = std::clamp(Dot(attacker.At - from, direction) + lookAhead, 0.0f, Distance(from, to));
    const Float2 middle = from + direction * gone;
    const auto room = [&](Float2 side) {
        float free = 0;
        for (float next = 0; free < widest; free = next) {
            next = std::min(free + 1, widest); // a cell farther
            if (!IsWalkable(middle + side * next)) break;
        }
        return free;
    };
    const Float2 lane = middle + left * Lerp(-room(-left), room(left), share);
    const auto& grid = MapSystem::PathFindingGrid;
    if (!QuadrantSystem::CanSeeSomeOne(grid, {attacker.At.X, attacker.At.Y}, {lane.X, lane.Y})) return {};
    return NormalizeSafe(lane - attacker.At);
}

Float2 AlongPath(const Attacker& attacker, PathFollow& follow, const Buffer<PathPos>& path, Float2 straight) {
    const int node = PathFollowSystem::NodeIndex(follow, path);
    if (node < 0 || node + 1 >= path.Length()) return straight;
    const auto corner = [&](int i) { return MapSystem::PathFindingGrid.GetCenter(path[i].Value); };
    const float share = static_cast<float>(attacker.Entity.Index * 0x9e3779b9u) * 0x1p-32f;

    const Float2 from = corner(node + 1), to = corner(node);
    const bool isBesideCorner = node > 0 && Dot(to - attacker.At, NormalizeSafe(to - from)) < 0.5f;
    if (!isBesideCorner) return AlongLane(attacker, from, to, share).value_or(straight);
    const auto next = AlongLane(attacker, to, corner(node - 1), share);
    if (next) follow.PathNodeIndex = node - 1;
    return next.value_or(straight);
}

struct Approach {
    Engine::Entity Entity;
    AttackAction& Action;
    PathFollow& Follow;
    const Buffer<PathPos>& Path;
    float Reach;
    Float3 At;
    Float2 Straight; // to the next corner of the path
    bool IsWalking;
};

// What it would like to do, 1 being its full speed.
Float2 LookAround(const Approach& approach, const LocalToWorld& target) {
    constexpr float near = 0.6f; // beyond its reach: time to look for a place
    constexpr float there = 0.2f;
    auto& [entity, action, follow, path, reach, at, straight, isWalking] = approach;
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    const auto* body = TryGet<BoundsData>(action.Target);
    const BoundsData bounds = body ? *body : BoundsData{};
    const Float3 middle = bounds.NearSide(target.Value.Position(), at);
    const Float3 prey = bounds.NearestFoot(middle, at);
    const Attacker attacker{entity, at.Xy(), prey.Xy(), middle.Xy(), bounds.HalfFoot(), reach};

    action.IsClosingIn =
        Distance(attacker.At, attacker.Prey) < reach + near && QuadrantSystem::CanSeeSomeOne(grid, at, prey);
    if (action.IsClosingIn) {
        follow.PathNodeIndex = -1; // the path has served
        follow.EndWorldPos = grid.MakePosInCell(prey, grid.GetXY(at));
        return Wanted(attacker, true, {});
    }
    if (follow.PathNodeIndex < 0 && Distance(follow.EndWorldPos.Xy(), attacker.At) < there)
        return Wanted(attacker, false, {});
    return Wanted(attacker, false, isWalking ? AlongPath(attacker, follow, path, straight) : straight);
}

} // namespace

// Leads attackers to their prey: each to a place of its own around it. Who finds none waits behind the others. Anybody
// in reach may strike, so this only decides where they walk.
class SurroundSystem final : public System {
    void OnUpdate() override;

    int m_Frame = 0;
};

void SurroundSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    const float inertia = std::pow(0.5f, TimeSystem::DeltaTime() * 30); // without it crowds tremble
    ForEach(Without<Dead, Dizziness, ElectricShock, ForceMove>,
            [=, frame = ++m_Frame](Entity entity, int index, ORCA::ORCAAgent& agent, PathFollow& follow, UnitData& unit,
                                   AttackAction& attack, const AttackData& data, const Translation& at,
                                   const SpeedData& speed, const Buffer<PathPos>& path) {
                agent.velocity_ = {};
                if (!follow.StartFollow || attack.AttackStatus != AttackStatus::MoveToTarget) return;
                const bool gallops = unit.UnitAnimType == UnitAnimType::CustomSkill0;
                const bool isWalking = gallops || unit.UnitAnimType == UnitAnimType::Move;
                const int patience = isWalking ? 2 : 4; // frames until it looks around again
                const bool looksAround = (index + frame) % patience == 0;
                if (!isWalking && !looksAround) return;
                if (looksAround) {
                    const LocalToWorld* target = TryGet<LocalToWorld>(attack.Target);
                    if (!target) return;
                    const Float2 wanted = LookAround(
                        {entity, attack, follow, path, data.AttackDistance(), at.Value, agent.prefVelocity_, isWalking},
                        *target);
                    agent.newVelocity_ = wanted * (agent.maxSpeed_ / std::max(Length(wanted), 1.0f));
                }
                const Float2 before =
                    NormalizeSafe((speed.LastTranslation - speed.Last2Translation).Xy()) * speed.SpeedTest;
                const Float2 velocity = Lerp(agent.newVelocity_, before, inertia);

                // Whoever stands needs a better reason to walk than who walks.
                const bool walks = isWalking ? Length(velocity) > 0.25f * agent.maxSpeed_
                                             : Length(agent.newVelocity_) > 0.9f * agent.maxSpeed_;
                if (walks)
                    agent.velocity_ = velocity;
                else
                    follow.StuckTime = 0; // it waits
                if (!gallops || !walks) unit.SwitchAnim(walks ? UnitAnimType::Move : UnitAnimType::Idle);
            });
}

} // namespace Dusktide

SYSTEM(Dusktide::SurroundSystem)
