/*
 * Lays oil as a grid of patches and lets fire run through them. Convert creates one entity per
 * unit of ground, each with its own picture and timer. SpiltOilSystem counts the timer down only
 * while a patch has FireTerrain, then sets small fires on its four sides. A patch goes when it
 * still has its fire but no longer its OilTerrain.
 */
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/hazards/FireTerrain.h"
#include "battle/hazards/OilTerrainSystem.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Random.h"
#include "engine/ecs/Step.h"
#include "levels/scene/Deploy.h"

namespace Dusktide {

// A patch of oil that was spilt. Its fire runs on to the patches beside it, as along a fuse, and it burns out.
struct SpiltOil {
    float TimeToSpread = 0.25f;
};

// Oil on the ground.
class DeployOil final : public Deploy {
public:
    Float2 Size{2, 2};
    float SlowDownRatio = 0.3f;
    float OilVolume = 6; // seconds that it burns

private:
    void Convert(Entity, World& world, const Conversion&) override {
        // Half a unit in from the corner, so that patches lie in the middle of their units: size 2
        // around X 5 gives 4.5 and 5.5. A size of 2.5 is rounded up to three patches.
        const Float2 from = Owner().WorldPosition().Xy() - Size / 2 + Float2{0.5f, 0.5f};
        for (float x = 0; x < Size.X; ++x)
            for (float y = 0; y < Size.Y; ++y) {
                const Entity patch = world.Create(Translation{{from.X + x, from.Y + y, 0}}, LocalToWorld{},
                                                  TerrainData{0.5f}, OilTerrain{SlowDownRatio, OilVolume}, SpiltOil{});
                Random& random = Random::Shared();
                // Counted from the patch, its parent. The small random shifts and scales keep the
                // grid from showing.
                const Float3 underEverybody{random.Float(-0.15f, 0.15f), random.Float(-0.2f, 0.1f), 50};
                SpriteSheetParticleSystem::CreateParticle(
                    world, {.Id = SpriteSheetParticleValue::OilTerrain,
                            .Position = underEverybody,
                            .Scale = {random.Float(1.3f, 1.7f), random.Float(1.4f, 2), 1},
                            .Parent = patch});
            }
    }
};
REFLECT_DERIVED(DeployOil, Component, Size, SlowDownRatio, OilVolume)

class SpiltOilSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        ForEach([dt](SpiltOil& oil, const FireTerrain& fire, const Translation& at) {
            // At zero or below the patch has already passed its fire on, so it does so once only.
            if (oil.TimeToSpread <= 0) return;
            oil.TimeToSpread -= dt;
            if (oil.TimeToSpread > 0) return;
            constexpr float spark = 0.1f; // seconds
            // The sparks copy this patch's fire but last a mere 0.1 seconds. With 0.25 seconds for
            // each patch, fire handed on this way needs at least a second to get past four of
            // them.
            for (const Float3 beside : {Float3{1, 0}, Float3{-1, 0}, Float3{0, 1}, Float3{0, -1}})
                Commands().Add(TerrainSystem<FireTerrain>::CreateTerrain(at.Value + beside, 0.5f, fire),
                               SetDestroy{spark});
        });
        // Oil that never caught fire is not matched and stays.
        ForEach(With<SpiltOil, FireTerrain>, Without<OilTerrain>,
                [](Entity patch) { DestroyCommands().Destroy(patch); });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::SpiltOilSystem)
