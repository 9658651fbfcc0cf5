/*
 * Rebuilds the lookup maps in each update and answers questions about sight and buildings. It
 * first puts humans into buildings, then weighs new targets, then collects entities with both
 * their keys in m_Filed, from which the maps are filled. The maps are static, so systems that read
 * them must run after this one to see the current frame. BuildingInfos isn't renewed by the
 * update: InitMapSetting or ResetMapBuilding has to be called once the buildings exist.
 */
#include "battle/map/QuadrantSystem.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/GameUtility.h"

namespace Dusktide {

float QuadrantData::Distance(Float2 from) const {
    const Float2 at = BoundsData.NearSide(Pos, {from.X, from.Y, 0}).Xy();
    const float distance = Engine::Distance(from, at);
    // Negative inside the circle: 0.4 from its centre at radius 1 gives -0.6.
    if (BoundsData.BoundsType == BoundsType::Circle) return distance - BoundsData.Radius;

    // Pivot is the share of the size that lies left of and below the point: size {2, 1} with pivot
    // {0.5, 0} reaches 1 to either side and 1 up.
    const Float2 min = at - BoundsData.Size * BoundsData.Pivot, max = min + BoundsData.Size;
    return std::min({distance, Engine::Distance(from, min), Engine::Distance(from, max),
                     Engine::Distance(from, {min.X, max.Y}), Engine::Distance(from, {max.X, min.Y})});
}

void QuadrantSystem::OnUpdate() {
    // FindBuildings only adds, so whoever left or died would stay listed without this.
    EnemyInBuilding.Clear();
    FindBuildings();
    WeighTargets();
    IndexEntities();
}

void QuadrantSystem::FindBuildings() {
    ForEach(With<HumanData>, Without<Dead>,
            [](Entity unit, BelongBuilding& belong, const Translation& at, const TeamId& team) {
                // Only the entity is cleared. BuildingData keeps the last building's values, so
                // look at Building first.
                belong.Building = {};
                const auto around = std::find_if(BuildingInfos.begin(), BuildingInfos.end(), [&](const auto& info) {
                    return info.BuildingData.IsInBuilding(at.Value);
                });
                if (around == BuildingInfos.end()) return;
                belong = {around->Entity, around->BuildingData};
                if (GameUtility::IsPlayerEnemy(team.Value)) EnemyInBuilding.Add(around->Entity, unit);
            });
}

// A target enters the maps once it is weighed, in the frame after its first.
void QuadrantSystem::WeighTargets() {
    ForEach(
        WithAny<UnitData, DoorData, Target, GoalTarget>, Without<AttackWeight>,
        [](Entity entity, const UnitData* unit, const Target* target, const GoalTarget* goal) {
            // A unit or door that is also a goal weighs as a goal.
            const float weight = target || goal ? AttackWeight::Goal : unit ? AttackWeight::Unit : AttackWeight::Door;
            Commands().Add(entity, AttackWeight{weight});
        });
    ForEach(WithAny<Target, GoalTarget>, [](AttackWeight& weight) { weight.Weight = AttackWeight::Goal; });
}

void QuadrantSystem::IndexEntities() {
    m_Filed.clear();
    m_Agents.clear();
    const auto index = [this](Float3 at, const QuadrantData& data) {
        // A place at {12.3, 7.8} gets the fine key 12 + 7 * 1000 = 7012 and the coarse key 2 + 1 *
        // 1000 = 1002.
        m_Filed.push_back({data, GetStandardPosHashMapKey(at), GetQuadrantPosHashMapKey(at)});
    };

    ForEachInOrder(Without<Dead>, [&](Entity entity, const UnitData& unit, const Translation& at,
                                      const ORCA::ORCAAgent& agent, const TeamId& team, const AttackWeight& weight,
                                      const BoundsData& bounds, const Rotation& rotation) {
        index(at.Value, {entity, at.Value, unit.UnitType, team.Value, true, weight.Weight, bounds, rotation.Value});
        m_Agents.push_back({entity, agent});
    });
    // Units are filed first, so index i means the same unit in m_Agents and in m_Filed, and this
    // key serves both. Anything filed before them would put agents into wrong cells.
    const auto fineKey = [this](size_t i) { return m_Filed[i].FineKey; };
    ORCAAgentNativeMultiHashMap.Fill(
        m_Agents.size(), [this](size_t i) { return m_Agents[i]; }, fineKey);

    // A door lies where it is, but is attacked from the point in front of it.
    ForEachInOrder(Without<DestroyTag>, [&](Entity entity, const DoorData& door, const LocalToWorld& world,
                                            const TeamId& team, const AttackWeight& weight, const BoundsData& bounds,
                                            const Rotation& rotation) {
        index(world.Value.Position(),
              {entity, door.AttackWorldPos, UnitType::Other, team.Value, false, weight.Weight, bounds, rotation.Value});
    });
    // Units and doors that are goals were handled above and would otherwise appear twice.
    ForEachInOrder(
        WithAny<Target, GoalTarget>, Without<UnitData, DoorData, DestroyTag>,
        [&](Entity entity, const LocalToWorld& world, const TeamId& team, const AttackWeight& weight,
            const BoundsData& bounds, const Rotation& rotation) {
            const Float3 at = world.Value.Position();
            index(at, {entity, at, UnitType::Other, team.Value, false, weight.Weight, bounds, rotation.Value});
        });

    const auto data = [this](size_t i) -> const QuadrantData& { return m_Filed[i].Data; };
    EntityNativeMultiHashMap.Fill(m_Filed.size(), data, fineKey);
    QuadrantNativeMultiHashMap.Fill(m_Filed.size(), data, [this](size_t i) { return m_Filed[i].CoarseKey; });
    // Nowhere lies beyond the keys that Fill accepts, so whoever gets it is left out.
    Prey.Fill(m_Filed.size(), data, [this](size_t i) {
        const auto& [data, fine, coarse] = m_Filed[i];
        const bool isWorthIt = GameUtility::IsPlayerEnemy(data.TeamId) && !Has<LockHp>(data.Entity);
        return isWorthIt ? coarse : CellMap<QuadrantData>::Nowhere;
    });
}

void QuadrantSystem::OnDestroy() {
    BuildingInfos.clear();
    QuadrantNativeMultiHashMap.Clear();
    EntityNativeMultiHashMap.Clear();
    Prey.Clear();
    ORCAAgentNativeMultiHashMap.Clear();
    EnemyInBuilding.Clear();
}

bool QuadrantSystem::CanSeeSomeOne(const NativeGrid<GridNode>& wallGrid, Float3 self, Float3 target) {
    const Float2 direction = NormalizeSafe(target.Xy() - self.Xy());
    // An axis with almost no step doesn't count, or the loop would not end when both points share
    // a coordinate.
    const auto isAhead = [](float at, float end, float step) {
        return std::abs(step) >= 0.001f && (step > 0 ? at <= end : at >= end);
    };
    // Checks a point every half unit, beginning with self: from {0, 0} to {2, 0} at x = 0, 0.5, 1,
    // 1.5 and 2. Cells outside the grid are not walkable, so sight ends there.
    for (Float2 at = self.Xy(); isAhead(at.X, target.X, direction.X) || isAhead(at.Y, target.Y, direction.Y);
         at += direction * 0.5f)
        if (!wallGrid.GetGridObject(wallGrid.GetXY(at)).IsWalkable) return false;
    return true;
}

bool QuadrantSystem::IsBuildingCanDeployUnit(Float3 position) {
    for (const BuildingInfo& building : BuildingInfos)
        if (building.BuildingData.IsInBuilding(position)) return !EnemyInBuilding.Contains(building.Entity);
    return true;
}

void QuadrantSystem::InitMapSetting() { ResetMapBuilding(); }

void QuadrantSystem::ResetMapBuilding() {
    // BuildingInfos holds copies, so a later change to a building's data shows here only after
    // another call.
    BuildingInfos.clear();
    World::Current().ForEachInOrder([](Entity building, const BuildingData& data) {
        BuildingInfos.push_back({building, data});
    });
}

void QuadrantSystem::UnlockGrid(int x, int y) {
    // The cost stays. SetGridObject counts the change, so MapSystem finds the regions anew in its
    // next update.
    GridNode node = MapSystem::PathFindingGrid.GetGridObject(x, y);
    node.IsWalkable = true;
    MapSystem::PathFindingGrid.SetGridObject(x, y, node);
}

} // namespace Dusktide

SYSTEM(Dusktide::QuadrantSystem)
