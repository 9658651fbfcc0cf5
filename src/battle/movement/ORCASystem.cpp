#include "battle/ai/Action.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/LinearProgram.h"
#include "engine/ecs/Step.h"
#include "tables/Constant.h"

#include <array>

namespace ORCA {
namespace {

// Comrades who overlap part within so many seconds. Within a single frame they could not, and a dense crowd would
// tremble from trying.
constexpr float TimeToPart = 0.5f;

// What a neighbour leaves of the velocities. Not finite when two stand on one point.
ORCALine LineBetween(const ORCAAgent& self, const ORCAAgent& other) {
    const Float2 way = other.position_ - self.position_;
    const Float2 approach = self.velocity_ - other.velocity_;
    const float distanceSq = LengthSq(way), reach = self.radius_ + other.radius_, reachSq = reach * reach;
    const auto awayFromCircle = [&](Float2 fromCenter, float inverseTime) {
        const float length = Length(fromCenter);
        const Float2 unit = fromCenter / length;
        return ORCALine{{unit.Y, -unit.X}, self.velocity_ + unit * (0.5f * (reach * inverseTime - length))};
    };
    if (distanceSq <= reachSq) return awayFromCircle(approach - way / TimeToPart, 1 / TimeToPart);

    const float inverseHorizon = 1 / self.timeHorizon_;
    const Float2 fromCenter = approach - way * inverseHorizon;
    const float dot = Dot(fromCenter, way);
    if (dot < 0 && dot * dot > reachSq * LengthSq(fromCenter)) return awayFromCircle(fromCenter, inverseHorizon);

    // The nearest way out is past one of the two sides.
    const float side = Det(way, fromCenter) > 0 ? 1 : -1;
    const float leg = std::sqrt(distanceSq - reachSq);
    const Float2 along = Float2{way.X * leg - side * way.Y * reach, side * way.X * reach + way.Y * leg};
    const Float2 dir = along * (side / distanceSq);
    return {dir, self.velocity_ + (dir * Dot(approach, dir) - approach) * 0.5f};
}

bool IsFinite(const ORCALine& line) {
    return std::isfinite(line.Dir.X + line.Dir.Y) && std::isfinite(line.Pos.X + line.Pos.Y);
}

} // namespace

// Keeps units of one team from walking through each other: everybody gets the velocity nearest to the wanted one that
// leaves room for the few comrades in the same cell, who do their half. Enemies may overlap, walls are up to movement.
class ORCASystem final : public System {
    void OnUpdate() override;
};

void ORCASystem::OnUpdate() {
    ForEach(Without<Dusktide::AttackAction>, [](Entity entity, ORCAAgent& agent, const Dusktide::TeamId& team) {
        std::array<ORCALine, Dusktide::Constant::MaxNeighborCount> lines;
        size_t count = 0, neighbors = 0;
        const int key = Dusktide::QuadrantSystem::GetStandardPosHashMapKey(agent.position_);
        for (const auto& [other, record] : Dusktide::QuadrantSystem::ORCAAgentNativeMultiHashMap[key]) {
            if (record.teamId != team.Value || other == entity) continue;
            lines[count] = LineBetween(agent, record);
            if (IsFinite(lines[count])) ++count;
            if (++neighbors == lines.size()) break;
        }
        agent.newVelocity_ = agent.velocity_ =
            BestVelocity({lines.data(), count}, agent.maxSpeed_, agent.prefVelocity_);
    });
}

} // namespace ORCA

SYSTEM(ORCA::ORCASystem)
