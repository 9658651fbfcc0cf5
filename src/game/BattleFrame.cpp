#include "game/BattleFrame.h"

#include "battle/ai/ActionSystem.h"
#include "battle/ai/AlertSystem.h"
#include "battle/ai/BehaviorSystem.h"
#include "battle/ai/EvaluateSystem.h"
#include "battle/ai/PlanActionSystem.h"
#include "battle/ai/ProtectSystem.h"
#include "battle/combat/AttackSystem.h"
#include "battle/combat/CollisionSystem.h"
#include "battle/combat/DamageSystem.h"
#include "battle/combat/DestroySystem.h"
#include "battle/combat/EntityBattlePowerSystem.h"
#include "battle/combat/ForceSystem.h"
#include "battle/combat/GunSystem.h"
#include "battle/combat/HpBarSystem.h"
#include "battle/combat/WeaponSystem.h"
#include "battle/effects/BubbleSystem.h"
#include "battle/effects/EntityAudioSystem.h"
#include "battle/effects/ProxyParticleSystem.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/AreaSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/OilTerrainSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/AStartPathSystem.h"
#include "battle/movement/MoveSystem.h"
#include "battle/movement/ORCASystem.h"
#include "battle/movement/PathFollowSystem.h"
#include "battle/render/SceneUvSystem.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/render/SpriteSheetColorSystem.h"
#include "battle/render/SpriteSheetMatrixSystem.h"
#include "battle/render/SpriteSheetRenderSystem.h"
#include "battle/render/SpriteSheetUvSystem.h"
#include "battle/render/SpriteTransformSystem.h"
#include "battle/units/SyncUnitStatusSystem.h"
#include "battle/world/EcsEventSystem.h"
#include "engine/app/Application.h"
#include "engine/ecs/Transform.h"
#include "levels/GoalEntities.h"
#include "levels/LevelSystem.h"
#include "levels/UserDataModifySystem.h"
#include "levels/scene/DeployBuilding.h"
#include "levels/scene/GoalArea.h"
#include "levels/scene/Spawners.h"

namespace Dusktide {

using namespace Engine;

// What DestroyCommands() has recorded is done before the first step, what Commands() has recorded after the last.
// clang-format off
Frame BattleFrame() {
    return {
        Step<HpBarSystem>(),
        Group("DataPreSystemGroup", {
            Step<MapSystem>(),
            Step<QuadrantSystem>(),
            Step<UnitSpawnSystem>(),
            Step<ProtectTargetQuadrantSystem>(),
            Group("TerrainSystemGroup", {
                Step<OilTerrainSystem>(),
            }),
        }),
        Group("AISystemGroup", {
            Step<BehaviorSystem>(),
            Step<EvaluateSystem>(),
            Step<PlanActionSystem>(),
            Step<ActionSystem>(),
            Step<ProtectActionSystem>(),
            Step<ProtectEvaluateSystem>(),
            Step<AStartPathSystem>(),
        }),
        Group("MoveSystemGroup", {
            Step<PathFollowSystem>(),
            Step<ORCA::ORCASystem>(),
            Step<MoveSystem>(),
        }),
        Step<SyncUnitStatusSystem>(),
        Group("BattleCalcSystemGroup", {
            Step<AreaSystem>(),
            Step<AlertSystem>(),
            Step<ForceSystem>(),
            Step<AttackSystem>(),
            Step<WeaponSystem>(),
            Step<GunSystem>(),
            Step<SceneUvSystem>(),
            Step<CollisionSystem>(),
            Step<BuildingFrontSystem>(),
            Group("UnitLogicSystemGroup", {
            }),
            Group("BuffUpdateSystemGroup", {
            }),
            Step<DamageSystem>(),
        }),
        Step<EntityBattlePowerSystem>(),
        Group("EcsParticleSystemGroup", {
            Step<SpriteSheetParticleSystem>(),
            Step<ProxyParticleSystem>(),
        }),
        Group("SpriteSheetRenderDataPreSystemGroup", {
            Step<SpriteSheetAnimationSystem>(),
            Step<SpriteTransformSystem>(),
        }),
        Step<TransformSystem>(),
        Group("SpriteSheetRenderSystemGroup", {
            Step<SpriteSheetUvSystem>(),
            Step<SpriteSheetColorSystem>(),
            Step<SpriteSheetMatrixSystem>(),
            Step<SpriteSheetRenderSystem>(),
        }),
        Group("LateSimulationSystemGroup", {
            Step<LevelSystem>(),
            Step<BubbleSystem>(),
            Step<DestroySystem>(),
            Step<GoalAreaSystem>(),
            Step<EntityGoalSystem>(),
            Step<UserDataModifySystem>(),
            Step<EcsEventSystem>(),
        }),
        Group("EntityAudioSystemGroup", {
            Step<EntityAudioSystem>(),
        }),
    };
}
// clang-format on

namespace {

template <class... Systems> void Switch(World& world, bool enable) {
    ((world.FindSystem<Systems>()->Enabled = enable), ...);
}

} // namespace

void SetGameSystemStatus(bool enable) {
    Switch<AttackSystem, PathFollowSystem, MoveSystem, EvaluateSystem, DamageSystem, ActionSystem, AStartPathSystem,
           WeaponSystem, GunSystem, CollisionSystem, ForceSystem, BubbleSystem, PlanActionSystem>(World::Current(),
                                                                                                  enable);
}

BattleWorld::BattleWorld() : m_World(BattleFrame()) {
    Application::UpdateWorld.Add(this, [this](float deltaTime) { m_World.Update(deltaTime); });
}

} // namespace Dusktide
