/*
 * Gives targets their protectors in a loop that spans updates. Targets short of protectors are
 * listed by coarse cell, units without a target choose the nearest listed one of their team, and
 * those who got the ProtectAction walk around it. While they do, they register in the target's
 * buffer, and the next listing counts these entries before it empties the buffer. Nobody signs
 * off: whoever stops protecting just isn't there at the next count.
 */
#include "battle/ai/ProtectSystem.h"

#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/map/RectArea.h"
#include "battle/movement/PathFollow.h"
#include "battle/world/ComponentAuthoring.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

namespace Dusktide {

class ProtectGoalDataAuthoring final : public ComponentAuthoring<ProtectGoalData> {};
REFLECT_DERIVED(ProtectGoalDataAuthoring, Component, ProtectWeight, ProtectDistance, MaxProtectCount)

namespace {

// Bounds the work for a target that is walled in: 16 cells looked up per protector and call, then
// it gives up.
constexpr int MostTries = 16;

// `nearest` is a squared distance that the caller passes on from cell to cell, so a later cell
// only wins with something closer. The score is not touched here.
void FindNearest(int key, Entity self, Float3 at, int team, float& nearest, ProtectEvaluate& evaluate) {
    for (const ProtectQuadrantData& target : ProtectTargetQuadrantSystem::NeedProtectEntityHashMap[key]) {
        const float distance = DistanceSq(target.Pos.Xy(), at.Xy());
        // A unit can be a target itself. Without the check for self it would find itself at
        // distance 0 and guard nobody else.
        if (target.TeamId != team || target.Entity == self || distance >= nearest) continue;
        nearest = distance;
        evaluate.Target = target.Entity;
        evaluate.ProtectWeight = target.ProtectWeight;
        evaluate.ProtectDistance = target.ProtectDistance;
    }
}

// A free point in the ring around the target. Where there is none, it tries again in the next frame.
void WalkAround(Entity entity, Float3 at, Float3 target, ProtectAction& protect, Random& random) {
    const auto& grid = MapSystem::PathFindingGrid;
    for (int draw = 0; draw < MostTries; ++draw) {
        const float angle = random.Float() * 2 * Pi;
        // The inner third is left out so that they don't crowd the target: a ProtectDistance of 3
        // gives radii from about 1 to 3.
        const float radius = random.Float(protect.ProtectDistance * 0.3333f, protect.ProtectDistance);
        const Float3 point = target + Float3{-radius * std::sin(angle), radius * std::cos(angle), 0};
        if (!grid.GetGridObject(grid.GetXY(point)).IsWalkable) continue;
        // The status stays as it is until a path has been found. One who is still at None
        // therefore comes back in the next frame and draws another point.
        protect.ProtectPos = point;
        Commands().Add(entity, PathFindingParams{grid.GetXY(at), grid.GetXY(point), point, false});
        return;
    }
}

} // namespace

void ProtectTargetQuadrantSystem::OnUpdate() {
    NeedProtectEntityHashMap.Clear();
    ForEach([](Entity entity, const ProtectGoalData& goal, const Buffer<ResultEntityBuffer>& protectors,
               const Translation& at, const TeamId& team) {
        // A full target is hidden from newcomers only; those who already chose it keep it. With a
        // MaxProtectCount of 3 it is listed at two entries and left out at three.
        if (protectors.Length() >= goal.MaxProtectCount) return;
        const int key = QuadrantSystem::GetQuadrantPosHashMapKey(at.Value);
        NeedProtectEntityHashMap.Add(key, {entity, at.Value, team.Value, goal.ProtectWeight, goal.ProtectDistance});
    });
    // Must follow the count above, which would otherwise find every buffer empty and list full
    // targets too.
    ForEach(With<ProtectGoalData>, [](Buffer<ResultEntityBuffer>& protectors) { protectors.Clear(); });
}

// Lets everybody choose the nearest target of their side.
class ProtectEvaluateSystem final : public System {
    void OnUpdate() override;
};

void ProtectEvaluateSystem::OnUpdate() {
    const bool hasTargets = !ProtectTargetQuadrantSystem::NeedProtectEntityHashMap.Keys().empty();
    ForEach(Without<Dead>, [=](Entity self, ProtectEvaluate& evaluate, const Translation& at, const TeamId& team) {
        // A choice is kept as long as the target has a position, even if a nearer one turns up
        // later.
        if (!evaluate.Target) {
            if (!hasTargets) return;
            float nearest = std::numeric_limits<float>::max();
            const int key = QuadrantSystem::GetQuadrantPosHashMapKey(at.Value);
            FindNearest(key, self, at.Value, team.Value, nearest, evaluate);
            // The own cell is done, so these are the eight around it. A target farther off than
            // that is not found.
            for (int dx = -1; dx <= 1; ++dx)
                for (int dy = -1; dy <= 1; ++dy)
                    if (dx || dy)
                        FindNearest(QuadrantSystem::GetNeighborQuadrantHashMapKey(key, dx, dy), self, at.Value,
                                    team.Value, nearest, evaluate);
        } else if (Has<Translation>(evaluate.Target)) {
            // The weight becomes the score one update after the choice, as the search above only
            // fills in the target.
            evaluate.Score = evaluate.ProtectWeight;
        } else {
            // The target is gone. The score drops so that the planner can turn to something else,
            // and the next update searches anew.
            evaluate.Score = 0;
            evaluate.Target = {};
        }
    });
}

// Keeps protectors walking around their target.
class ProtectActionSystem final : public System {
    void OnUpdate() override;
};

void ProtectActionSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    // The path found may belong to the point of a frame before: that is where it walks.
    ForEach(With<PathFindingSuccess>, [](ProtectAction& protect, const PathFollow& follow) {
        protect.ProtectStatus = ProtectStatus::MoveToTarget;
        protect.ProtectPos = follow.EndWorldPos;
    });
    ForEach([](Entity entity, ProtectAction& protect, const Translation& at, Random& random) {
        // Comes before all the returns below, so that he is counted while walking, waiting and
        // standing alike.
        if (Has<Buffer<ResultEntityBuffer>>(protect.Target)) // it wants to know how many there are
            Commands().Append(protect.Target, ResultEntityBuffer{entity});
        const auto* target = TryGet<Translation>(protect.Target);
        if (!target) return;

        const float distance = protect.ProtectDistance;
        switch (protect.ProtectStatus) {
        case ProtectStatus::None:
            break;
        case ProtectStatus::MoveToTarget:
            // Compared with a squared distance, so the constant counts as a square too.
            if (DistanceSq(at.Value.Xy(), protect.ProtectPos.Xy()) >= Constant::ClosetDistance) return;
            protect.ProtectStatus = ProtectStatus::Protect;
            break;
        case ProtectStatus::Protect:
            // Near enough, he waits for his next path. With a ProtectDistance of 3, a target that
            // has moved 4 away gives 16 > 9 and sends him after it.
            if (DistanceSq(at.Value.Xy(), target->Value.Xy()) <= distance * distance) return;
            break;
        }
        // Reached by those who have no point yet, have just arrived, or were left behind by their
        // target.
        WalkAround(entity, at.Value, target->Value, protect, random);
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::ProtectTargetQuadrantSystem)
SYSTEM(Dusktide::ProtectEvaluateSystem)
SYSTEM(Dusktide::ProtectActionSystem)
