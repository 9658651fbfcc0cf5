#include "battle/ai/Action.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/PathFollow.h"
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
    Float2 At, Prey;
    float Reach;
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
    const float distance = std::max(attacker.Reach - 0.1f, Room), outside = distance + Room;
    const int places = std::min(static_cast<int>(2 * Pi * distance / (0.8f * Room)), 32);
    const float step = 2 * Pi / static_cast<float>(places);
    const Float2 from = attacker.At - attacker.Prey;
    const float nearest = std::round(std::atan2(from.Y, from.X) / step) * step;
    const auto at = [&](float angle, float distance) {
        return attacker.Prey + Float2{std::cos(angle), std::sin(angle)} * distance;
    };
    for (int i = 1; i <= places; ++i) {
        const float side = i % 2 ? -step : step;
        const Float2 place = at(nearest + side * static_cast<float>(i / 2), distance);
        if (!IsFree(place, attacker)) continue;
        if (i <= 3) return place - attacker.At;
        const Float2 round = at(nearest + side, outside);
        return (IsWalkable(round) ? round : at(nearest + side, distance)) - attacker.At;
    }
    return {};
}

// Whoever is nearer to the prey was there first. None pushes back, so a crowd comes to rest.
Float2 MakeWay(const Attacker& attacker, float touch) {
    const float distance = DistanceSq(attacker.At, attacker.Prey);
    Float2 way;
    ForEachOther(attacker, attacker.At, touch, [&](const QuadrantData& other, Float2 away) {
        if (DistanceSq(other.Pos.Xy(), attacker.Prey) < distance)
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
                                   const SpeedData& speed) {
                agent.velocity_ = {};
                if (!follow.StartFollow || attack.AttackStatus != AttackStatus::MoveToTarget) return;
                constexpr int patience = 4; // frames until who waits looks again whether there is room
                const bool isWalking = unit.UnitAnimType == UnitAnimType::Move;
                if (!isWalking && (index + frame) % patience) return;
                const LocalToWorld* target = TryGet<LocalToWorld>(attack.Target);
                if (!target) return;

                constexpr float near = 0.6f; // beyond its reach: time to look for a place
                const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
                const Float3 prey = target->Value.Position();
                const Attacker attacker{entity, at.Value.Xy(), prey.Xy(), data.AttackDistance()};
                attack.IsClosingIn = Distance(attacker.At, attacker.Prey) < attacker.Reach + near &&
                                     QuadrantSystem::CanSeeSomeOne(grid, at.Value, prey);
                if (attack.IsClosingIn) {
                    follow.PathNodeIndex = -1; // the path has served
                    follow.EndWorldPos = grid.MakePosInCell(prey, grid.GetXY(at.Value));
                }

                constexpr float there = 0.2f;
                const bool isThere = follow.PathNodeIndex < 0 && Distance(follow.EndWorldPos.Xy(), attacker.At) < there;
                const Float2 wanted = Wanted(attacker, attack.IsClosingIn, isThere ? Float2() : agent.prefVelocity_);
                const Float2 before =
                    NormalizeSafe((speed.LastTranslation - speed.Last2Translation).Xy()) * speed.SpeedTest;
                const Float2 velocity =
                    Lerp(wanted * (agent.maxSpeed_ / std::max(Length(wanted), 1.0f)), before, inertia);

                // Whoever stands needs a better reason to walk than who walks.
                const bool walks = isWalking ? Length(velocity) > 0.25f * agent.maxSpeed_ : Length(wanted) > 0.9f;
                if (walks)
                    agent.velocity_ = velocity;
                else
                    follow.StuckTime = 0; // it waits
                unit.SwitchAnim(walks ? UnitAnimType::Move : UnitAnimType::Idle);
            });
}

} // namespace Dusktide

SYSTEM(Dusktide::SurroundSystem)
