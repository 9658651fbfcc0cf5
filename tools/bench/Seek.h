/*
 * Looks for enemies in the quadrants around each living unit that has no AttackAction, and gives
 * it one aimed at the closest. The search starts in the unit's own quadrant and widens in square
 * rings; the first ring that holds an enemy ends it. Whoever finds nobody within three rings keeps
 * what he was doing.
 */
#pragma once

#include "battle/combat/Dead.h"
#include "battle/world/Action.h"
#include "battle/world/MapSystem.h"
#include "battle/world/QuadrantSystem.h"
#include "engine/ecs/Transform.h"
#include "shell/config/Constant.h"

namespace Dusktide {

// Sends everybody who has nothing to do against the nearest enemy.
class Seek final : public System {
    void OnUpdate() override {
        ForEach(
            Without<Dead, AttackAction>, With<UnitData>, [](Entity unit, const Translation& at, const TeamId& team) {
                const QuadrantData* nearest = nullptr;
                const int key = QuadrantSystem::GetQuadrantPosHashMapKey(at.Value);
                // Visits just the border of each ring. At reach 2 the columns x = -2 and 2 take
                // all five y, those between them only y = -2 and 2.
                for (int reach = 0; reach < 4 && !nearest; ++reach)
                    for (int x = -reach; x <= reach; ++x)
                        for (int y = -reach; y <= reach; y += std::abs(x) == reach ? 1 : std::max(1, 2 * reach))
                            for (const QuadrantData& other : QuadrantSystem::QuadrantNativeMultiHashMap
                                     [QuadrantSystem::GetNeighborQuadrantHashMapKey(key, x, y)])
                                if (other.TeamId != team.Value &&
                                    (!nearest || DistanceSq(at.Value, other.Pos) < DistanceSq(at.Value, nearest->Pos)))
                                    nearest = &other;
                if (!nearest) return;
                Commands().Remove<IdleAction>(unit);
                Commands().Add(unit, AttackAction{.Target = nearest->Entity,
                                                  .Pos = MapSystem::PathFindingGrid.GetXY(nearest->Pos),
                                                  .UpdatePos = true});
            });
    }
};

} // namespace Dusktide
