/*
 * Rebuilds the index of oil patches, which FireTerrainSystem reads to spread fire, and then slows
 * everybody in the cell of each patch for one second, renewed in every frame.
 */
#include "battle/hazards/OilTerrainSystem.h"

#include "battle/buffs/Buffs.h"
#include "engine/ecs/Step.h"

namespace Dusktide {

void OilTerrainSystem::OnUpdate() {
    TerrainSystem::OnUpdate();
    ForEach(With<TerrainData>, [](Entity patch, const OilTerrain& oil, const Translation& at) {
        constexpr float seconds = 1;
        const int key = QuadrantSystem::GetStandardPosHashMapKey(at.Value);
        for (const QuadrantData& near : QuadrantSystem::EntityNativeMultiHashMap[key])
            GiveForAWhile(near.Entity, SlowDown{patch, seconds, {oil.SlowDownRatio, 0}});
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::OilTerrainSystem)
