/*
 * Lays down units whose weapon is gone and flies ghosts that poison an enemy.
 * FindEntityAddSkillEffect starts a ghost, picks its victim once and stores it in GhostData; from
 * then on SageDeadSystem moves the ghost each frame until it reaches the victim's cell or the
 * victim is lost. Both need a valid map, since the flight reads the path-finding grid.
 */
#include "battle/ai/EvaluateSystem.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/units/UnitSkills.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Lives as long as its weapon: who has fired the last bullet lies down.
struct SageDeadData {
    using Rare = void;
};
REFLECT(SageDeadData)

struct SageDeadLogicVariable : UnitLogicVariable<SageDeadData> {};
REFLECT_DERIVED(SageDeadLogicVariable, UnitLogicVariableBase, Value)

namespace {

// The ghost holds its own copy of the soul's numbers, so it needs nothing from whoever released
// it.
struct GhostData {
    Entity AtkTarget;
    float Speed;
    ResentSoulData Soul;
};

// The poison is measured by the hp passed in, which is the victim's full health and not what is
// left: an HpProportion of 0.02 against 500 gives an Atk of 10. The picture hangs on the victim
// for the same ContinueTime as the poison.
void Haunt(Entity victim, float hp, const ResentSoulData& soul) {
    Commands().Add(victim, Poison{.Time = soul.ContinueTime, .Interval = 0.5f, .Atk = soul.HpProportion * hp});
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::EntanglEnemySoul,
                                               .Position = {0, 0, -0.01f},
                                               .Parent = victim,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = soul.ContinueTime});
}

} // namespace

void FindEntityAddSkillEffect(Float3 at, const ResentSoulData& soul) {
    if (!MapSystem::DataValid) return;
    World& world = World::Current();
    std::vector<Entity> enemies = world.Entities(With<UnitData>);
    std::erase_if(enemies, [](Entity unit) { return !EvaluateSystem::CanHit(Constant::PlayerZombieTeamId, unit); });
    const int count = static_cast<int>(enemies.size());
    // With no enemy to hit, the ghost still appears but has an empty target.
    const Entity target = count ? enemies[static_cast<size_t>(Random::Shared().Int(0, count))] : Entity();
    const Entity ghost = SpriteSheetParticleSystem::CreateParticle(
        world, {.Id = SpriteSheetParticleValue::Ghost, .Position = at, .Scale = {1.5f, 1.5f, 1.5f}});
    world.Add(ghost, GhostData{target, 3, soul});
}

class SageDeadSystem final : public System {
    void OnUpdate() override {
        if (!MapSystem::DataValid) return;
        // A unit qualifies once it has no LinkWeaponData, so the weapon must be linked before this
        // system first sees the unit. The dead are left out.
        ForEach(With<SageDeadData>, Without<Dead, LinkWeaponData>,
                [](Entity entity, UnitData& unit, HPData& hp) { LieDown(entity, unit, hp); });
        FlyGhosts(TimeSystem::DeltaTime());
    }

    // A ghost that has lost its victim is gone.
    void FlyGhosts(float dt) {
        ForEach([dt](Entity entity, const GhostData& ghost, Translation& at) {
            const LocalToWorld* target = TryGet<LocalToWorld>(ghost.AtkTarget);
            const HPData* hp = TryGet<HPData>(ghost.AtkTarget);
            if (!target || !hp || Has<Dead>(ghost.AtkTarget)) return DestroyCommands().Destroy(entity);
            const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
            const Float3 to = target->Value.Position();
            // Arrival means sharing a grid cell with the victim, not touching it, so a long step
            // need not land exactly on the spot.
            if (grid.GetXY(to) == grid.GetXY(at.Value)) {
                Haunt(ghost.AtkTarget, hp->Hp.OriginalValue, ghost.Soul);
                return DestroyCommands().Destroy(entity);
            }
            FlyTo(at.Value, to, ghost.Speed * dt);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::SageDeadSystem)
