/*
 * Lets patches of fire burn whoever stands in their cell, light oil and use burning oil up.
 * Lighting oil means adding FireTerrain to the oil patch, which from then on burns people like any
 * other fire and also enters the last loop. The oil is found through the index that
 * OilTerrainSystem rebuilds in its own update.
 */
#include "battle/buffs/Buffs.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/hazards/FireTerrain.h"
#include "battle/hazards/OilTerrainSystem.h"
#include "battle/world/ComponentAuthoring.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"

namespace Dusktide {

class FireTerrainAuthoring final : public ComponentAuthoring<FireTerrain> {};
REFLECT_DERIVED(FireTerrainAuthoring, Component, Atk)

class FireTerrainSystem final : public TerrainSystem<FireTerrain> {
    void OnUpdate() override {
        // Rebuilds the index of fire patches; an override that left this out would keep an
        // outdated one.
        TerrainSystem::OnUpdate();
        const float dt = TimeSystem::DeltaTime();

        ForEach(With<TerrainData>, [](Entity patch, const FireTerrain& fire, const Translation& at) {
            const int key = QuadrantSystem::GetStandardPosHashMapKey(at.Value);
            for (const QuadrantData& near : QuadrantSystem::EntityNativeMultiHashMap[key])
                Commands().Add(near.Entity, OnFire{patch, 1, fire.Atk, 1});
        });

        // Fire spreads to oil, but burning oil not to other oil.
        const auto& oil = World().FindSystem<OilTerrainSystem>()->TerrainDataNativeMultiHashMap;
        // Looks only at oil whose centre lies in the same cell as the fire's. With radii of 0.5
        // and 0.3 it is lit when the centres are less than 0.8 apart.
        ForEach(Without<OilTerrain>,
                [&oil](const FireTerrain& fire, const TerrainData& terrain, const Translation& at) {
                    for (const OilTerrainData& near : oil[QuadrantSystem::GetStandardPosHashMapKey(at.Value)])
                        if (Distance(near.Position.Xy(), at.Value.Xy()) < terrain.Radius + near.Radius)
                            Commands().Add(near.Entity, fire);
                });

        ForEach(With<FireTerrain, Translation>, [dt](Entity patch, OilTerrain& oil) {
            constexpr float secondsBetweenFlames = 2;
            // The volume falls by one a second, so 10 lasts ten seconds.
            oil.OilVolume -= dt;
            if (oil.OilVolume <= 0) Commands().Remove<OilTerrain>(patch);
            oil.NextFireTime -= dt;
            if (oil.NextFireTime > 0) return;
            // A patch that starts at 0 shows a flame in its first burning frame and then one about
            // every two seconds.
            oil.NextFireTime = secondsBetweenFlames;
            SpriteSheetParticleSystem::CreateParticle(
                {.Id = SpriteSheetParticleValue::FlamePath, .Position = {0, 0, 4}, .Parent = patch});
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::FireTerrainSystem)
