/*
 * Holds two independent pieces of scenery. DeployEffect ties a lasting particle to its entity, and
 * DeployUvGroup gives its entity the three pictures of its decay. Neither calls InvokeAddToGoal,
 * so an AddToGoal beside them is not passed on from here.
 */
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/render/SceneUvSystem.h"
#include "framework/debug/Log.h"
#include "levels/scene/Deploy.h"
#include "tables/sprites/EffectDeployConfig.h"

namespace Dusktide {

using KorvaneFramework::Log;

// A fire that burns, a fountain: an effect that stays.
class DeployEffect final : public Deploy {
public:
    std::string EffectName; // of a SpriteSheetParticleValue
    float ZOffset = 0;

private:
    void Convert(Entity entity, World& world, const Conversion&) override {
        // The config is built only to turn the type and name into a particle id.
        const auto id = EffectDeployConfig{EcsParticleType::SpriteSheet, EffectName, {}}.GetParticleId();
        if (id == NoParticle) return Log::Error("没有找到特效{0}", EffectName);
        // The entity itself carries the particle, so its depth is what puts the effect before or
        // behind its surroundings; ZOffset shifts that.
        PutInDepth(world, entity, ZOffset);
        SpriteSheetParticleSystem::AddParticle(world, {.Id = id, .UseCustomLifeTime = true, .LifeTime = -1}, entity);
    }
};
REFLECT_DERIVED(DeployEffect, Component, EffectName, ZOffset)

// The pictures of something that falls to pieces little by little.
class DeployUvGroup final : public Deploy {
public:
    std::string AssetPrefectStateGuid, AssetUnstableStateGuid, AssetCriticalStateGuid;

private:
    void Convert(Entity entity, World& world, const Conversion&) override {
        // All three pictures or none: with one guid left empty the entity gets no SceneUvGroup at
        // all.
        if (AssetPrefectStateGuid.empty() || AssetUnstableStateGuid.empty() || AssetCriticalStateGuid.empty()) return;
        const auto id = [](const std::string& guid) {
            const auto found = ReadOnlySpriteData::StaticUnitGuidDic.find(guid);
            return found == ReadOnlySpriteData::StaticUnitGuidDic.end() ? 0 : found->second;
        };
        world.Add(entity,
                  SceneUvGroup{id(AssetPrefectStateGuid), id(AssetUnstableStateGuid), id(AssetCriticalStateGuid)});
    }
};
REFLECT_DERIVED(DeployUvGroup, Component, AssetPrefectStateGuid, AssetUnstableStateGuid, AssetCriticalStateGuid)

} // namespace Dusktide
