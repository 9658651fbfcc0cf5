#pragma once

#include "battle/map/BuildingData.h"
#include "battle/map/CellMap.h"
#include "battle/map/NativeGrid.h"
#include "battle/map/QuadrantData.h"
#include "battle/movement/PathFollow.h"
#include "engine/ecs/MultiMap.h"
#include "engine/ecs/System.h"

namespace Dusktide {

// Who is near a point. The maps are filled anew at the beginning of each frame and hold for all systems that follow:
//
//     QuadrantSystem::VisitNear(position, radius, [&](const QuadrantData& near) { ... });
class QuadrantSystem final : public System {
public:
    static constexpr int QuadrantCellSize = 5, QuadrantYMultiplier = 1000;
    static constexpr int StandardCellSize = 1, StandardYMultiplier = 1000;

    // Living units, intact doors and the other goals of the level; by cells of 5 × 5 and of 1 × 1 world units.
    static inline CellMap<QuadrantData> QuadrantNativeMultiHashMap;
    static inline CellMap<QuadrantData> EntityNativeMultiHashMap;
    // Of the first, what the player's zombies hunt: a crowd needn't search through itself, nor for what can't be hurt.
    static inline CellMap<QuadrantData> Prey;
    struct AgentRecord {
        Engine::Entity Entity;
        ORCA::ORCAAgent Agent;
    };
    static inline CellMap<AgentRecord> ORCAAgentNativeMultiHashMap; // living units; cells of 1 × 1
    static inline MultiMap<Entity, Entity> EnemyInBuilding;         // the humans in each building

    struct BuildingInfo {
        Engine::Entity Entity;
        Dusktide::BuildingData BuildingData;
    };
    static inline std::vector<BuildingInfo> BuildingInfos;

    // Maps narrower than 1000 cells give every cell a key of its own.
    static int GetQuadrantPosHashMapKey(Float3 at) { return GetQuadrantPosHashMapKey(at.Xy()); }
    static int GetQuadrantPosHashMapKey(Float2 at) {
        return FloorToInt(at.X / QuadrantCellSize) + FloorToInt(at.Y / QuadrantCellSize) * QuadrantYMultiplier;
    }
    static int GetStandardPosHashMapKey(Float3 at) { return GetStandardPosHashMapKey(at.Xy()); }
    static int GetStandardPosHashMapKey(Float2 at) { return FloorToInt(at.X) + FloorToInt(at.Y) * StandardYMultiplier; }
    static constexpr int GetNeighborQuadrantHashMapKey(int key, int dx, int dy) {
        return key + dx + dy * QuadrantYMultiplier;
    }
    static constexpr int GetNeighborStandardHashMapKey(int key, int dx, int dy) {
        return key + dx + dy * StandardYMultiplier;
    }

    static constexpr Int2 WayBetween(int key, int otherKey) { // in cells
        const int way = otherKey - key, dy = (way + (way < 0 ? -1 : 1) * QuadrantYMultiplier / 2) / QuadrantYMultiplier;
        return {way - dy * QuadrantYMultiplier, dy};
    }

    // Everybody closer than that, whoever is in the nearest cells first. A visit that returns false ends it.
    template <class Visit> static void VisitNear(Float3 at, float radius, const Visit& visit) {
        const int key = GetStandardPosHashMapKey(at), widest = -FloorToInt(-radius);
        for (int ring = 0; ring <= widest; ++ring)
            if (!VisitRing(EntityNativeMultiHashMap, key, ring, [&](const QuadrantData& near) {
                    return DistanceSq(near.Pos.Xy(), at.Xy()) >= radius * radius || GoesOn(visit, near);
                }))
                return;
    }
    // The same for the cells at one distance, in a map of either cell size. Tells whether it came to the end.
    template <class Visit>
    static bool VisitRing(const CellMap<QuadrantData>& map, int key, int ring, const Visit& visit) {
        static_assert(QuadrantYMultiplier == StandardYMultiplier);
        for (int dx = -ring; dx <= ring; ++dx)
            for (int dy = -ring; dy <= ring; dy += std::abs(dx) == ring ? 1 : 2 * ring)
                for (const QuadrantData& near : map[GetNeighborStandardHashMapKey(key, dx, dy)])
                    if (!GoesOn(visit, near)) return false;
        return true;
    }
    // Everybody inside a box, but not on its edge.
    template <class Visit> static void ForEachIn(Float2 min, Float2 max, const Visit& visit) {
        for (int x = FloorToInt(min.X); x <= FloorToInt(max.X); ++x)
            for (int y = FloorToInt(min.Y); y <= FloorToInt(max.Y); ++y)
                for (const QuadrantData& near : EntityNativeMultiHashMap[x + y * StandardYMultiplier]) {
                    const Float3 at = near.Pos;
                    if (at.X > min.X && at.X < max.X && at.Y > min.Y && at.Y < max.Y) visit(near);
                }
    }

    // No wall lies between the two.
    static bool CanSeeSomeOne(const NativeGrid<GridNode>& wallGrid, Float3 self, Float3 target);
    // May the player summon here? Not inside a building that humans hold.
    static bool IsBuildingCanDeployUnit(Float3 position);

    static void InitMapSetting(); // once the level's map and its entities are there
    static void ResetMapBuilding();
    static void UnlockGrid(int x, int y); // the door on this cell is broken

private:
    void OnUpdate() override;
    void OnDestroy() override;
    void FindBuildings();
    void WeighTargets();
    void IndexEntities();

    struct Filed {
        QuadrantData Data;
        int FineKey, CoarseKey;
    };
    std::vector<Filed> m_Filed; // who goes into the maps
    std::vector<AgentRecord> m_Agents;

    template <class Visit> static bool GoesOn(const Visit& visit, const QuadrantData& near) {
        if constexpr (std::is_void_v<decltype(visit(near))>)
            return visit(near), true;
        else
            return visit(near);
    }
};

} // namespace Dusktide
