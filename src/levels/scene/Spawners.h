#pragma once

#include "engine/ecs/System.h"
#include "levels/scene/DeployUnitArea.h"
#include "tables/sprites/SpriteSheetParticleValue.h"

namespace Dusktide {

// Brings a unit, now and then, for as long as the level lasts.
struct UnitSpawnerData {
    Float2 SpawnIntervalRange; // seconds
    float NextSpawnTime;
    Dusktide::UnitLogicType UnitLogicType = Dusktide::UnitLogicType::None; // of its models
};
struct SpawnElement { // buffer: the models; one of them is cloned at a time
    Entity Value;
};

class UnitSpawn : public Deploy, public UnitDeployController {
public:
    Dusktide::UnitLogicType UnitLogicType = Dusktide::UnitLogicType::None;
    Ref<Dusktide::CustomBehavior> CustomBehavior;
    Float2 SpawnIntervalRange{4, 6};

protected:
    void Convert(Entity entity, World& world, const Conversion& conversion) override;
    virtual void HandleEntities(World&, const Buffer<SpawnElement>&) {} // the models, before they are cloned
};
REFLECT_DERIVED(UnitSpawn, Component, UnitLogicType, CustomBehavior, SpawnIntervalRange, UnitDeployConfigs,
                WeaponLibrary)

// Its units come swimming.
class UnitSpawnInWater final : public UnitSpawn {
public:
    EcsParticleSystem::SpriteSheetParticleValue WaterEffect =
        EcsParticleSystem::SpriteSheetParticleValue::ZombieInWater;

private:
    void HandleEntities(World& world, const Buffer<SpawnElement>& models) override;
};
REFLECT_DERIVED(UnitSpawnInWater, UnitSpawn, WaterEffect)

// A group that may come out of a UnitSpawnObject.
struct UnitCombinationWare {
    UnitDeployController UnitDeploy;
    int MaxLimit = 1; // 0: never
    int Weight = 1;
};
REFLECT(UnitCombinationWare, UnitDeploy, MaxLimit, Weight)

// Sends a group of units now and then, so many times.
class UnitSpawnObject final : public Component {
public:
    std::vector<UnitCombinationWare> UnitCombinationWares;
    Float2 SpawnIntervalRange{10, 15}; // seconds
    int MaxWareCount = 3;
    Ref<Dusktide::CustomBehavior> CustomBehavior;
    Dusktide::UnitLogicType UnitLogicType = Dusktide::UnitLogicType::None;

    void Invoke(); // now

protected:
    void OnCreate() override { ResetTime(); }
    void OnUpdate() override;

private:
    void ResetTime();
    float m_CurrentTime = 0;
};
REFLECT_DERIVED(UnitSpawnObject, Component, UnitCombinationWares, SpawnIntervalRange, MaxWareCount, CustomBehavior,
                UnitLogicType)

} // namespace Dusktide
