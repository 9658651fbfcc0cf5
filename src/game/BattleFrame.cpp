/*
 * Lays down the order in which the systems of a battle run and decides how often a frame runs
 * through it. BattleWorld builds its world from that order and registers with
 * Application::UpdateWorld, which hands it the seconds of a frame. PlayFrame() turns them into a
 * single update or, in a battle with a longer or faster frame, into several steps. Steps are whole
 * while frames aren't, so the surplus is kept in SpriteSheetMatrixSystem::Ahead and taken off the
 * next split frame.
 */
#include "game/BattleFrame.h"

#include "battle/map/MapSystem.h"
#include "battle/render/SpriteSheetMatrixSystem.h"
#include "battle/world/TimeSystem.h"
#include "engine/app/Application.h"
#include "engine/ecs/Transform.h"

#include <cmath>

namespace ORCA {
// A qualified name such as ORCA::ORCASystem can't be declared inside Step<>, so it has to be known
// before.
class ORCASystem;
}
namespace EcsParticleSystem {
// The using directives below let Step<class ProxyParticleSystem> find this class. Without the
// declaration here the same words would declare a new, different class in Dusktide.
class ProxyParticleSystem;
class SpriteSheetParticleSystem;
} // namespace EcsParticleSystem
namespace EcsSpriteSheetRender {
class SpriteSheetAnimationSystem;
class SpriteSheetColorSystem;
class SpriteSheetRenderSystem;
class SpriteSheetUvSystem;
class SpriteTransformSystem;
} // namespace EcsSpriteSheetRender

namespace Dusktide {

using namespace Engine;
using namespace EcsParticleSystem;
using namespace EcsSpriteSheetRender;

// What DestroyCommands() has recorded is done before the first step, what Commands() has recorded after the last.
// Nothing but this order needs to be known here.
// clang-format off
static const Frame Everything{
    Step<class BuffTimeSystem>(),
    Group("DataPreSystemGroup", {
        // The word class declares a system on the spot if no earlier declaration is found, which
        // is why this list gets by with so few includes. A misspelt name therefore isn't caught as
        // unknown here, but becomes a class of its own.
        Step<class MapSystem>(),
        Step<class QuadrantSystem>(),
        Step<class UnitSpawnSystem>(),
        Step<class ProtectTargetQuadrantSystem>(),
        Group("TerrainSystemGroup", {
            Step<class OilTerrainSystem>(),
            Step<class FireTerrainSystem>(),
            Step<class SpiltOilSystem>(),
        }),
    }),
    Group("AISystemGroup", {
        Step<class BehaviorSystem>(),
        Step<class EvaluateSystem>(),
        Step<class PlanActionSystem>(),
        Step<class ActionSystem>(),
        Step<class ProtectActionSystem>(),
        Step<class ProtectEvaluateSystem>(),
        Step<class AStartPathSystem>(),
    }),
    Group("MoveSystemGroup", {
        Step<class PathFollowSystem>(),
        Step<ORCA::ORCASystem>(),
        Step<class SurroundSystem>(),
        Step<class MoveSystem>(),
    }),
    Step<class SyncUnitStatusSystem>(),
    Group("BattleCalcSystemGroup", {
        // Placed after MoveSystemGroup and SyncUnitStatusSystem, so what those have written
        // directly is there for these systems in the same step.
        Step<class AreaSystem>(),
        Step<class MixSystem>(),
        Step<class MoleSystem>(),
        Step<class AlertSystem>(),
        Step<class EmberSystem>(),
        Step<class ForceSystem>(),
        Step<class MinerSystem>(),
        Step<class WitchSystem>(),
        Step<class AttackSystem>(),
        Step<class SmokerSystem>(),
        Step<class WeaponSystem>(),
        Step<class GunSystem>(),
        Step<class BrambleSystem>(),
        Step<class GrenadeSystem>(),
        Step<class SceneUvSystem>(),
        Step<class TrackerSystem>(),
        Step<class DeliverySystem>(),
        Step<class LandmineSystem>(),
        Step<class SageDeadSystem>(),
        Step<class ScorpionSystem>(),
        Step<class BlackHoleSystem>(),
        Step<class CollisionSystem>(),
        Step<class BuildingFrontSystem>(),
        Step<class WitchUnitSystem>(),
        Step<class ZombieMudSystem>(),
        Step<class DogTrackerSystem>(),
        Step<class ZombieNestSystem>(),
        Step<class ThunderAreaSystem>(),
        Step<class ZombieArmorSystem>(),
        Step<class AmmoBoxLogicSystem>(),
        Step<class BoilingWaterSystem>(),
        Step<class ZombieMotherSystem>(),
        Step<class TemporaryArmorSystem>(),
        Group("UnitLogicSystemGroup", {
            // A nested group takes one place in the group around it: this one comes after
            // TemporaryArmorSystem and before ZombieHouseflySystem.
            Step<class HeroSystem>(),
            Step<class ChargeSystem>(),
            Step<class MotherUnitSystem>(),
            Step<class MotherLumpSystem>(),
            Step<class MotherSenseSystem>(),
            Step<class MotherSproutSystem>(),
            Step<class DogWhispererSystem>(),
            Step<class FemaleSingerSystem>(),
            Step<class SingersStageSystem>(),
            Step<class SurvivorUnitSystem>(),
            Step<class AssaulterUnitSystem>(),
            Step<class GuitaristUnitSystem>(),
            Step<class KnightThugUnitSystem>(),
            Step<class SetTeamIdSystem>(),
            Step<class SilentLadyUnitSystem>(),
            Step<class SilentLadySkillSystem>(),
            Step<class SilentNodeSystem>(),
            Step<class AntiZombieSquadSystem>(),
            Step<class MetalTorrentUnitSystem>(),
            Step<class LogisticsMedicUnitSystem>(),
            Step<class PhantomMysteryUnitSystem>(),
            Step<class LifeControlWitchUnitSystem>(),
        }),
        Step<class ZombieHouseflySystem>(),
        Group("BuffUpdateSystemGroup", {
            // Stands before DamageSystem, so whatever these write directly is in place when it
            // runs, and not one step late.
            Step<class HealBuffSystem>(),
            Step<class LockHpBuffSystem>(),
            Step<class OnFireBuffSystem>(),
            Step<class PoisonBuffSystem>(),
            Step<class SprintBuffSystem>(),
            Step<class AddAmmoBuffSystem>(),
            Step<class StealthBuffSystem>(),
            Step<class BlindingBuffSystem>(),
            Step<class SlowDownBuffSystem>(),
            Step<class DizzinessBuffSystem>(),
            Step<class AbsorbZombieBuffSystem>(),
            Step<class SOTRestraintBuffSystem>(),
            Step<class ElectricShockBuffSystem>(),
            Step<class AbsorbDeadBodyBuffSystem>(),
            Step<class AdjustAttackIntervalBuffSystem>(),
        }),
        Step<class DamageSystem>(),
        Step<class ExplosiveSystem>(),
        Step<class PowerSupplySystem>(),
        Step<class EnergyNucleationSystem>(),
        Step<class FirstAidKitLogicSystem>(),
        Step<class TransportCarrierSystem>(),
    }),
    Step<class EntityBattlePowerSystem>(),
    Step<class HpBarSystem>(),
    Group("EcsParticleSystemGroup", {
        Step<class ProxyParticleSystem>(),
        Step<class SpriteSheetParticleSystem>(),
    }),
    Group("SpriteSheetRenderDataPreSystemGroup", {
        Step<class SpriteSheetAnimationSystem>(),
        Step<class SpriteTransformSystem>(),
    }),
    Step<TransformSystem>(),
    Group("SpriteSheetRenderSystemGroup", {
        Step<class SpriteSheetUvSystem>(),
        Step<class SpriteSheetColorSystem>(),
        Step<SpriteSheetMatrixSystem>(),
        Step<class SpriteSheetRenderSystem>(),
    }),
    Group("LateSimulationSystemGroup", {
        Step<class LevelBooks>(),
        Step<class BubbleSystem>(),
        Step<class DestroySystem>(),
        Step<class EndBuffSystem>(),
        Step<class GoalAreaSystem>(),
        Step<class EntityGoalSystem>(),
        Step<class UserDataModifySystem>(),
        Step<class EcsEventSystem>(),
        Step<class UpdateEntityDataSystem>(),
    }),
    Group("EntityAudioSystemGroup", {
        Step<class LoudnessSystem>(),
        Step<class EntityAudioSystem>(),
    }),
};
// clang-format on

Frame BattleFrame() { return Everything; }

// Must be given a world that holds a SpriteSheetMatrixSystem, as one built from the order above
// does, because the split below reaches into that system.
void PlayFrame(World& world, float seconds) {
    // The length of this frame in usual frames of game time: two UsualFrames at a scale of 1.5
    // make 3.
    const float frames = seconds * TimeSystem::GameTimeScale() / TimeSystem::UsualFrame;
    const bool isBattle = MapSystem::DataValid; // elsewhere the scene moves whoever walks, once a frame
    // A length of 1.05 stays a single update, and so does 0 while the game's scale is 0. Ahead
    // isn't touched on this path, so a surplus waits until a frame is split again.
    if (frames < 1.1f || !isBattle) return world.Update(seconds); // no clock is quite even
    // A reference, since the surplus has to outlast this call; the matrix system holds the same
    // value as its member.
    float& ahead = world.FindSystem<SpriteSheetMatrixSystem>()->Ahead;
    // With 2.5 frames and nothing ahead this is 3 steps, which leaves 0.5 ahead. The next 2.5 then
    // need only 2, and ahead is 0 again. Rounding up keeps ahead from 0 to below 1, so a length of
    // 1.1 or more still gets at least one step.
    const float steps = std::ceil(frames - ahead);
    ahead += steps - frames;
    // The last value equals UsualFrame / GameTimeScale(). Multiplied by the scale it is one
    // UsualFrame again, so a faster game gets more steps and not longer ones.
    world.Update(seconds, static_cast<int>(steps), seconds / frames);
}

// The world is complete before the update is registered. The lambda keeps this, so the object must
// stay at its address for as long as the entry can be called.
BattleWorld::BattleWorld() : m_World(Everything) {
    Application::UpdateWorld.Add(this, [this](float seconds) { PlayFrame(m_World, seconds); });
}

} // namespace Dusktide
