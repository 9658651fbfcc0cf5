#pragma once

#include "battle/map/BuildingData.h"
#include "battle/map/NativeGrid.h"
#include "battle/map/QuadrantData.h"
#include "battle/movement/PathFollow.h"
#include "engine/ecs/MultiMap.h"
#include "engine/ecs/System.h"

namespace Dusktide {

// Who is near a point. The maps are filled anew at the beginning of each frame and hold for all systems that follow:
//
//     const int key = QuadrantSystem::GetStandardPosHashMapKey(position);
//     for (const QuadrantData& near : QuadrantSystem::EntityNativeMultiHashMap[key]) ...
class QuadrantSystem final : public System {
public:
    static constexpr int QuadrantCellSize = 5, QuadrantYMultiplier = 1000;
    static constexpr int StandardCellSize = 1, StandardYMultiplier = 1000;

    // Living units, intact doors and the other goals of the level; by cells of 5 × 5 and of 1 × 1 world units.
    static inline MultiMap<int, QuadrantData> QuadrantNativeMultiHashMap;
    static inline MultiMap<int, QuadrantData> EntityNativeMultiHashMap;
    struct AgentRecord {
        Engine::Entity Entity;
        ORCA::ORCAAgent Agent;
    };
    static inline MultiMap<int, AgentRecord> ORCAAgentNativeMultiHashMap; // living units; cells of 1 × 1
    static inline MultiMap<Entity, Entity> EnemyInBuilding;               // the humans in each building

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
};

} // namespace Dusktide
