/*
 * Sets off things with Explosive once they are marked with DestroyTag or Dead. Everybody in the
 * radius gets a DamageEvent, then the ground around is covered with patches of fire, each with a
 * flame to show it. Taking Explosive off at the end makes this happen once for each thing.
 */
#include "battle/hazards/Explosive.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/hazards/FireTerrain.h"
#include "battle/world/ComponentAuthoring.h"
#include "engine/ecs/Step.h"
#include "tables/Constant.h"

namespace Dusktide {

class ExplosiveAuthoring final : public ComponentAuthoring<Explosive> {};
REFLECT_DERIVED(ExplosiveAuthoring, Component, Radius, Damage, BurnTime, BurnAtk)

class ExplosiveSystem final : public System {
    void OnUpdate() override {
        ForEach(WithAny<DestroyTag, Dead>, [](Entity thing, const Explosive& explosive, const Translation& at,
                                              Random& random) {
            const DamageEvent blast{.AttackerPos = at.Value, .Damage = explosive.Damage, .RepulseForce = 1};
            // The thing itself, the static team and whoever has MinePrevention are spared; no
            // other team is.
            QuadrantSystem::VisitNear(at.Value, explosive.Radius, [&](const QuadrantData& near) {
                if (near.Entity != thing && near.TeamId != Constant::StaticTeamId && !Has<MinePrevention>(near.Entity))
                    Commands().Append(near.Entity, blast);
            });
            BurnGround(at.Value.Xy(), explosive, random);
            // The thing may stay Dead for many frames and would match the query again in each of
            // them.
            Commands().Remove<Explosive>(thing);
        });
    }

    // Fire only burns the cell it lies in, so there is one in each.
    static void BurnGround(Float2 middle, const Explosive& explosive, Random& random) {
        // Steps in whole cells and drops those outside the circle. A Radius of 1 leaves out the
        // corners, which are 1.41 away, and lays five fires; a Radius of 1.5 keeps them and lays
        // nine.
        const float reach = std::floor(explosive.Radius);
        for (float x = -reach; x <= reach; ++x)
            for (float y = -reach; y <= reach; ++y) {
                if (Length(Float2{x, y}) > explosive.Radius) continue;
                const Float3 at{middle.X + x, middle.Y + y, (middle.Y + y) * Constant::YRatio};
                // The radius of 0.5 only matters for reaching oil, as burning goes by cell.
                const Entity fire = TerrainSystem<FireTerrain>::CreateTerrain(at, 0.5f, {explosive.BurnAtk});
                // The patch and its flame get the same BurnTime, so that the picture doesn't
                // outlast the fire or end before it.
                Commands().Add(fire, SetDestroy{explosive.BurnTime});
                const float size = random.Float(0.7f, 1.3f);
                // Only the flame is shifted, by up to 0.4 each way; the patch keeps its place, or
                // two could share a cell.
                const Float3 aside{random.Float(-0.4f, 0.4f), random.Float(-0.4f, 0.4f)};
                SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::FlamePath,
                                                           .Position = at + aside,
                                                           .Scale = {size, size, 1},
                                                           .UseCustomLifeTime = true,
                                                           .LifeTime = explosive.BurnTime});
            }
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::ExplosiveSystem)
