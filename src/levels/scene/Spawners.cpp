/*
 * Brings units into a running level in two ways. UnitSpawn makes its units once, as models, and
 * UnitSpawnSystem clones a random one of them whenever the spawner's time is up. UnitSpawnObject
 * keeps its own clock and deploys a whole group chosen by weight, until its count is used up. Both
 * stop when the battle is decided.
 */
#include "levels/scene/Spawners.h"

#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitFactory.h"
#include "battle/world/ComponentAuthoring.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Linked.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "framework/debug/Log.h"
#include "framework/utility/Random.h"

namespace Dusktide {

using KorvaneFramework::Log;
using KorvaneFramework::Runtime::Utility::Random::GetRandom;
using KorvaneFramework::Runtime::Utility::Random::GetRandomInRange;

// Its models come from elsewhere in the scene.
class UnitSpawnerDataAuthoring final : public ComponentAuthoring<UnitSpawnerData> {};
REFLECT_DERIVED(UnitSpawnerDataAuthoring, Component, UnitLogicType, SpawnIntervalRange, NextSpawnTime)

class UnitSpawnSystem final : public System {
    void OnUpdate() override;
};

void UnitSpawnSystem::OnUpdate() {
    if (LevelAttempt::Current().IsDecided) return;
    const float dt = TimeSystem::DeltaTime();
    ForEach(
        [dt](UnitSpawnerData& spawner, const Buffer<SpawnElement>& models, const LocalToWorld& place, Random& random) {
            spawner.NextSpawnTime -= dt;
            // Convert starts the time at 0, so the first unit comes as soon as time moves; while
            // the step is 0, nothing comes.
            if (spawner.NextSpawnTime >= 0) return;
            spawner.NextSpawnTime = random.Float(spawner.SpawnIntervalRange.X, spawner.SpawnIntervalRange.Y);
            if (models.Empty()) return;
            // Goes through Commands because ForEach is still walking over the entities. The clone
            // is then moved from the model's place to the spawner's.
            const Entity unit = Commands().Clone(models[random.Int(0, models.Length())].Value);
            Commands().Set(unit, Translation{place.Value.Position()});
        });
}

void UnitSpawn::Convert(Entity entity, World& world, const Conversion& conversion) {
    PutInDepth(world, entity);
    const Float3 at = Owner().WorldPosition();
    Buffer<SpawnElement> models;
    for (const UnitDeployConfig& config : UnitDeployConfigs) {
        // A negative number counts as none.
        const std::vector<Float3> places(static_cast<size_t>(std::max(config.Number, 0)), at);
        for (const Entity unit :
             UnitFactory::SpawnUnitEntities(config.TeamId, config.Id, static_cast<int>(places.size()), places)) {
            AddRewards(world, unit, config.DestroyRewardDataList, config.DestroyRewardItemList);
            if (CustomBehavior) CustomBehavior->DeployBehavior(world, conversion, unit, UnitLogicType);
            // One entry for each unit, not for each config: with numbers 3 and 1, the first config
            // is drawn three times out of four.
            models.Add({unit});
        }
    }
    if (models.Empty()) Log::Error("{0} has nobody to send", Owner().Path());
    // Has to come before the groups are gathered, so that effects hung on a model here are found
    // among its parts.
    HandleEntities(world, models);
    for (const SpawnElement& model : models) {
        // The model comes first in its own group, followed by the parts whose direct parent it is.
        Buffer<LinkedEntity> group;
        group.Add({model.Value});
        world.ForEachInOrder([&](Entity part, const Parent& parent) { // its weapon and its effects
            if (parent.Value == model.Value) group.Add({part});
        });
        for (const LinkedEntity& part : group) world.Add(part.Value, TemplateEntity{});
        world.Add(model.Value, std::move(group));
    }
    world.Add(entity, UnitSpawnerData{SpawnIntervalRange, 0, UnitLogicType});
    // Last, because the loop above still reads the models and this moves them away.
    world.Add(entity, std::move(models));
}

void UnitSpawnInWater::HandleEntities(World& world, const Buffer<SpawnElement>& models) {
    for (const SpawnElement& model : models)
        SpriteSheetParticleSystem::CreateParticle(
            world, {.Id = WaterEffect, .Position = {0, -0.1f, -0.01f}, .Parent = model.Value});
}

void UnitSpawnObject::ResetTime() { m_CurrentTime = GetRandomInRange(SpawnIntervalRange.X, SpawnIntervalRange.Y); }

// The clock stands until the way to follow has its entity. With the default values, three groups
// come after 10 to 15 seconds each, and then no more.
void UnitSpawnObject::OnUpdate() {
    if (!MapSystem::DataValid || LevelAttempt::Current().IsDecided || (CustomBehavior && !CustomBehavior->Entity))
        return;
    m_CurrentTime -= TimeSystem::DeltaTime();
    if (m_CurrentTime >= 0) return;
    ResetTime();
    if (MaxWareCount <= 0) return;
    --MaxWareCount;
    Invoke();
}

// Doesn't touch MaxWareCount, so a direct call sends a group beyond the count.
void UnitSpawnObject::Invoke() {
    // MaxLimit only opens or closes a group and isn't counted down. Weights of 3 and 1 mean three
    // times out of four for the first.
    const auto weight = [](const UnitCombinationWare& ware) { return ware.MaxLimit > 0 ? ware.Weight : 0; };
    // Also true for an empty list, so the draw below has at least one group with a weight above 0.
    if (std::ranges::all_of(UnitCombinationWares, [&](const auto& ware) { return weight(ware) <= 0; }))
        return Log::Error("{0} has no group to send", Owner().Path());
    const UnitCombinationWare& ware = GetRandom(UnitCombinationWares, weight);
    DeployUnitArea::Execute(Owner().WorldPosition(), {2, 2}, ware.UnitDeploy, {CustomBehavior.Get(), UnitLogicType});
}

} // namespace Dusktide

SYSTEM(Dusktide::UnitSpawnSystem)
