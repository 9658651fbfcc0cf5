/*
 * Scores how much living units want to attack, be on guard or keep to their scripts, and picks the
 * target that an attack would go for. Humans answer calls for help or look for the nearest enemy
 * in sight; zombies weigh prey by distance, weight and whether they can get at it. The searches
 * hand one FindTargetDataStruct from cell to cell, so that it ends up with the best of them all,
 * and Remember copies it into AttackEvaluate. Humans must be scored for attack before they are for
 * guard, since the second score is derived from the first.
 */
#include "battle/ai/EvaluateSystem.h"

#include "battle/ai/BehaviorEvaluate.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageSystem.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

namespace Dusktide {
namespace {

constexpr Int2 Around[] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 0}, {1, 1}};
constexpr Int2 SidesFirst[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}, {1, 1}, {-1, -1}, {-1, 1}, {1, -1}};
constexpr int SearchInterval = 30; // frames between two looks around of a human
constexpr int WidestRing = 9;      // coarse cells that a zombie smells its prey across

int KeyOf(Float3 at) { return QuadrantSystem::GetQuadrantPosHashMapKey(at); }
int Neighbor(int key, Int2 by) { return QuadrantSystem::GetNeighborQuadrantHashMapKey(key, by.X, by.Y); }

struct NearestCall {
    float Distance = std::numeric_limits<float>::max();
    Float3 WorldPos;
    Entity BeAttack;
};

void FindNearestCallHelp(int key, Float3 self, NearestCall& nearest) {
    for (const CallForHelp& call : DamageSystem::CallForHelpMultiHashMap[key]) {
        const float distance = DistanceSq(call.WorldPos.Xy(), self.Xy());
        if (distance < nearest.Distance) nearest = {distance, call.WorldPos, call.BeAttack};
    }
}

// An enemy near the nearest comrade who called for help.
FindTargetDataStruct AnswerCall(Float3 self, int teamId) {
    // The nearest call is sought in the unit's own cell and the eight around it, then an enemy
    // around the place of that call. FindTarget still measures and tests sight from self, so a
    // call is answered only with an enemy that the unit itself can see.
    NearestCall nearest;
    FindNearestCallHelp(KeyOf(self), self, nearest);
    for (Int2 by : Around) FindNearestCallHelp(Neighbor(KeyOf(self), by), self, nearest);

    FindTargetDataStruct best;
    if (!nearest.BeAttack) return best;
    const int key = KeyOf(nearest.WorldPos);
    EvaluateSystem::FindTarget(key, self, teamId, best);
    for (Int2 by : Around) {
        // The first cell with an enemy in sight is enough, even if a later one holds a nearer
        // enemy.
        if (best.CloserEntity) break;
        EvaluateSystem::FindTarget(Neighbor(key, by), self, teamId, best);
    }
    return best;
}

FindTargetDataStruct LookAround(Float3 self, int teamId) {
    FindTargetDataStruct best;
    EvaluateSystem::FindTarget(KeyOf(self), self, teamId, best);
    // All eight neighbors are visited, since the nearest enemy may stand in any of them. A near
    // one found early spares FindTarget the sight tests for those farther off.
    for (Int2 by : SidesFirst) EvaluateSystem::FindTarget(Neighbor(KeyOf(self), by), self, teamId, best);
    return best;
}

const CellMap<QuadrantData>& PreyOf(int teamId) {
    return teamId == Constant::PlayerZombieTeamId ? QuadrantSystem::Prey : QuadrantSystem::QuadrantNativeMultiHashMap;
}

// In the cells around it, else in the nearest farther on; each update without prey lets it smell one ring farther. Prey
// that nobody can get at would stop the whole horde, so it counts only while there is nothing else.
FindTargetDataStruct SmellPrey(Float3 center, int teamId, int missCount) {
    FindTargetDataStruct best;
    const std::span<const int> cells = PreyOf(teamId).Keys();
    if (cells.empty()) return best;
    const int key = KeyOf(center);
    EvaluateSystem::FindTargetForWeight(key, center, teamId, best);
    for (Int2 by : Around) EvaluateSystem::FindTargetForWeight(Neighbor(key, by), center, teamId, best);
    // Far prey is smelled only from the second miss in a row on, and only if none nearby can be
    // reached.
    if (best.IsReachable || missCount < 2) return best;

    // Ranks compare by reachability first, then by the nearer ring, then by score. Unreachable
    // prey close by stands at ring 1, so only reachable prey farther out can replace it; with none
    // at all, -10 lies below every ring that is searched.
    std::tuple highest{false, best.CloserEntity ? -1 : -WidestRing - 1, best.AtkScore};
    for (int cell : cells) {
        const Int2 way = QuadrantSystem::WayBetween(key, cell);
        const int ring = std::max(std::abs(way.X), std::abs(way.Y));
        // Rings 0 and 1 have been searched above. After 4 misses, rings 2 to 4 count; from 9 on it
        // stays at ring 9.
        if (ring < 2 || ring > std::min(missCount, WidestRing)) continue;
        FindTargetDataStruct found;
        EvaluateSystem::FindTargetForWeight(cell, center, teamId, found);
        const std::tuple rank{found.IsReachable, -ring, found.AtkScore};
        if (!found.CloserEntity || rank <= highest) continue;
        best = found;
        highest = rank;
    }
    return best;
}

void Remember(AttackEvaluate& evaluate, const FindTargetDataStruct& found, bool updatePos) {
    evaluate.Target = found.CloserEntity;
    evaluate.Pos = MapSystem::PathFindingGrid.GetXY(found.CloserEntityPos);
    evaluate.UpdatePos = updatePos;
}

} // namespace

// The static team is nobody's enemy, not even that of another team.
bool EvaluateSystem::IsAgainst(int aTeamId, int bTeamId) {
    return aTeamId != bTeamId && aTeamId != Constant::StaticTeamId && bTeamId != Constant::StaticTeamId;
}

bool EvaluateSystem::CanHit(int teamId, Entity other) {
    const TeamId* team = TryGet<TeamId>(other);
    // Things without a team, things that aren't units, the dead and those with LockHp can't be
    // hit.
    return team && IsAgainst(team->Value, teamId) && Has<UnitData>(other) && !Has<Dead>(other) && !Has<LockHp>(other);
}

// Up to 0.6, closeness alone decides: 0.5 gives 200 whatever the weight, and the lower bound keeps
// distance 0 from dividing by zero. Farther off the weight multiplies: with a weight of 2,
// distance 1 gives 18 and distance 5 gives 4. From 6 on just the weight is left.
float EvaluateSystem::GetTargetFinalScore(float distance, float weight) {
    if (distance <= 0.6) return 100 / std::max(distance, 0.0001f);
    if (distance <= 3) return std::max(1.0f, (4 - distance) * 3) * weight;
    return std::max(1.0f, 7 - distance) * weight;
}

void EvaluateSystem::FindTargetForWeight(int hashMapKey, Float3 selfPos, int teamId, FindTargetDataStruct& best) {
    for (const QuadrantData& other : PreyOf(teamId)[hashMapKey]) {
        if (!IsAgainst(other.TeamId, teamId)) continue;
        const float distance = other.Distance(selfPos.Xy());
        const float score = GetTargetFinalScore(distance, other.AtkWeight);
        // Against reachable prey a score that is no higher can't win, so the reachability test is
        // spared.
        if (best.IsReachable && score <= best.AtkScore) continue;
        const bool isReachable = MapSystem::CanReach(selfPos, other.Pos);
        // Pairs compare their first member first, so reachable prey with score 1 beats unreachable
        // prey with score 100.
        if (!best.CloserEntity || std::pair(isReachable, score) > std::pair(best.IsReachable, best.AtkScore))
            best = {other.Entity, distance, other.Pos, other.UpdatePos, score, isReachable};
    }
}

// Keeps the nearest visible enemy in best, which may already hold one from another cell. The
// distance is squared here, so whoever reads ClosetDistance afterwards has to take the root.
void EvaluateSystem::FindTarget(int hashMapKey, Float3 selfPos, int teamId, FindTargetDataStruct& best) {
    for (const QuadrantData& other : QuadrantSystem::QuadrantNativeMultiHashMap[hashMapKey]) {
        if (!IsAgainst(other.TeamId, teamId)) continue;
        const float distance = DistanceSq(other.Pos.Xy(), selfPos.Xy());
        // Distance comes before stealth and sight, so that those who can't win cost no further
        // tests.
        if (best.CloserEntity && distance >= best.ClosetDistance) continue;
        if (Has<ZombieStealth>(other.Entity)) continue;
        if (!QuadrantSystem::CanSeeSomeOne(MapSystem::WallGrid, selfPos, other.Pos)) continue;
        best = {other.Entity, distance, other.Pos, other.UpdatePos, 0};
    }
}

void EvaluateSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    EvaluateHumans();
    EvaluateZombies();
    // With a node, a script stands at 0.3: below an answered call at 0.6, but above the 0.15 that
    // far prey is worth to a zombie.
    ForEach(Without<Dead>,
            [](BehaviorEvaluate& evaluate) { evaluate.Score = evaluate.BehaviorElementEntity ? 0.3f : 0; });
}

void EvaluateSystem::EvaluateHumans() {
    ForEach(With<HumanData>, Without<Dead>,
            [](AttackEvaluate& evaluate, UnitData& unit, const AI::ActionHub& hub, const Translation& at,
               const TeamId& team) {
                // Calls are looked for in each update, apart from the search interval, as long as
                // attack isn't the action with the highest score. An answered call returns early,
                // so Tick stands still meanwhile.
                if (hub.ActionType != ActionType::Attack) {
                    const FindTargetDataStruct found = AnswerCall(at.Value, team.Value);
                    if (found.CloserEntity) {
                        evaluate.Score = 0.6f;
                        unit.Offensive += 2;
                        return Remember(evaluate, found, true);
                    }
                }
                // The search runs when the count is 0, that is in one of 30 updates; in between,
                // score and target stay as they were.
                const int tick = evaluate.Tick;
                evaluate.Tick = tick + 1 >= SearchInterval ? 0 : tick + 1;
                if (tick != 0) return;

                const FindTargetDataStruct found = LookAround(at.Value, team.Value);
                // The root undoes the square, and 0.125 makes 8 the range. An enemy at 4 gives far
                // 0.5, so an Offensive of 1 scores 0.5; at 8 or more the score is 0.
                const float far = Clamp01(std::sqrt(found.ClosetDistance) * 0.125f);
                evaluate.Score = found.CloserEntity ? Clamp01(unit.Offensive * (1 - far)) : 0;
                Remember(evaluate, found, true);
            });
    // Too little reason to attack is still a reason to be on guard.
    ForEach(With<HumanData>, Without<Dead>, [](AlertEvaluate& alert, const AttackEvaluate& attack) {
        // The extra 0.05 lets guard win over a weak attack: 0.2 becomes 0.25. From 0.3 on guard
        // drops to 0 and leaves the field to the attack.
        alert.Score = attack.Score < 0.3f ? attack.Score + 0.05f : 0;
    });
}

void EvaluateSystem::EvaluateZombies() {
    constexpr int patience = 4; // frames until who has prey looks round for a better one
    ForEach(With<ZombieData, AttackData>, Without<Dead>,
            [frame = ++m_Frame](Entity entity, AttackEvaluate& evaluate, const Translation& at, const TeamId& team,
                                const AttackAction* attacking, const ActionTrend* order) {
                // Whoever strikes looks round only when he can't hurt his prey.
                const bool isStriking = attacking && attacking->AttackStatus == AttackStatus::AttackTarget;
                if (isStriking && !Has<LockHp>(attacking->Target)) return;
                if (attacking && !isStriking && !evaluate.MissCount && (entity.Index + frame) % patience) {
                    evaluate.Target = {}; // it may be gone before the next look
                    return;
                }
                const auto& grid = MapSystem::PathFindingGrid;
                const Int2 cell = grid.GetXY(at.Value);
                // The grid test must come first, since the cell is looked up right after it. A
                // zombie off the grid or in a blocked cell gets no search and no wish to attack.
                if (!grid.IsInGrid(cell) || grid.GetGridObject(cell).Cost == Constant::BlockCost) {
                    evaluate.Score = 0;
                    return;
                }
                // Under an order the prey is sought, measured and tested for reachability from the
                // ordered point, not from where the zombie stands.
                const Float3 center = order ? order->Value : at.Value;
                const FindTargetDataStruct found = SmellPrey(center, team.Value, evaluate.MissCount);
                // As long as the cell its path leads to can be reached, a look without reachable
                // prey isn't a miss, so the search doesn't widen.
                const bool isBusy = attacking && MapSystem::Regions.IsReachable(cell, attacking->Pos);
                const bool missed = !found.IsReachable && !isBusy;
                evaluate.MissCount = missed ? evaluate.MissCount + 1 : 0;
                if (!attacking) { // the distance isn't squared; its root is meant, so that far prey still tempts
                    // Prey at distance 4 gives far 0.4 and a score of 0.6; at 16 the score is 0.2,
                    // and at 25 the lower bound of 0.15 holds. While it attacks, the score stays
                    // as it was.
                    const float far = Clamp01(std::sqrt(std::max(found.ClosetDistance, 0.0f)) / 5);
                    evaluate.Score = found.CloserEntity ? std::max(0.15f, 1 - far) : 0;
                }
                Remember(evaluate, found, found.CloserUpdateTargetPos);
            });
}

} // namespace Dusktide

SYSTEM(Dusktide::EvaluateSystem)
