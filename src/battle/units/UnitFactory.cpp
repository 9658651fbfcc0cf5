
/*
 * Creates units and fills them with all they need from their table row. SpawnUnitEntities makes
 * the entities from an archetype, places them and passes each to HandleEntity, which adds side,
 * body, mind, picture, specialities and marks in turn. HandleEntity can also be called on an
 * entity made elsewhere, so it adds components that the archetype already has. The place must be
 * set before it, and the team mark must come after the specialities.
 */
#include "battle/units/UnitFactory.h"
#include "battle/ai/Action.h"
#include "battle/ai/ProtectEvaluate.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/EffectOnDestroyData.h"
#include "battle/combat/Forces.h"
#include "battle/combat/OutOfBattleData.h"
#include "battle/combat/WeaponSystem.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/BuildingData.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/PathFollow.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/AntiZombieSquad.h"
#include "battle/units/UnitAttributes.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/ReadOnlyVariableData.h"
#include "engine/core/Random.h"
#include "engine/ecs/Transform.h"
#include "framework/debug/Log.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/sprites/SpriteSheetDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"

namespace Dusktide {

using KorvaneFramework::Log;

namespace {

// Made in one piece, since every component that comes later moves the whole unit.
const Archetype& UnitEntityArchetype(UnitType type) {
    // Keep this list in step with what AddBody, AddMind and AddPicture add; a component missing
    // here costs every new unit a move.
    static const Archetype common =
        Archetype::Of<LocalToWorld, Translation, Rotation, Scale, UnitData, TeamId, HPData, SpeedData, AttackData,
                      DefenseData, PathFollow, OutOfBattleData, BoundsData, SpriteMatrix, SpriteColor, SpriteUv,
                      SpriteIndex, SpriteSheetAnimatorData, SpriteSheetAnimationData, SpriteTransform, ORCA::ORCAAgent,
                      AI::ActionHub, Buffer<PathPos>, Buffer<DamageEvent>, Buffer<RestoreHpEvent>, Buffer<ForceBuffer>,
                      IdleEvaluate, AttackEvaluate, ObeyEvaluate, ProtectEvaluate, BoneData>();
    static const Archetype zombie = common.With<ZombieData>();
    // Units that are neither zombies nor plain humans count as humans but get no evaluators for
    // escape or alarm; AddSide draws the same line.
    static const Archetype other = common.With<HumanData, BelongBuilding>();
    static const Archetype human = other.With<EscapeEvaluate, AlertEvaluate>();
    return type == UnitType::Zombie ? zombie : type == UnitType::Human ? human : other;
}

const UnitDataConfig* FindUnit(int unitId) {
    const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(unitId);
    if (!unit) Log::Error("There is no unit {0}; nobody appears", unitId);
    return unit;
}

// Humans, and zombies the player doesn't own, are level 0.
int LevelOf(const UnitDataConfig& unit) {
    const ZombieDetailData* owned = UserData::Instance().GetZombieDetailData(unit.UnitId);
    return unit.UnitType == UnitType::Zombie && owned ? owned->Level : 0;
}

// A skin may list several looks, and each new unit draws one of them. Without a skin or looks the
// result is null, which AddPicture passes on.
const SpriteSheetAnimator* PickLook(const UnitDataConfig& unit) {
    const UserData& player = UserData::Instance();
    const UnitSkinSpriteConfig* skin = unit.UnitType == UnitType::Zombie ? player.GetZombieSkinSpriteConfig(unit.UnitId)
                                                                         : player.GetHumanSkinSpriteConfig(unit.UnitId);
    if (!skin || skin->SpriteSheetAnimator.empty()) return nullptr;
    const auto looks = static_cast<int>(skin->SpriteSheetAnimator.size());
    const std::string& look = skin->SpriteSheetAnimator[static_cast<size_t>(Random::Shared().Int(0, looks))];
    return ConfigComponent::Get<SpriteSheetDatabase>()->FindAnimator(look);
}

UnitAttributes AttributesOf(const UnitDataConfig& unit, int teamId, int level) {
    // Up to a tenth more or less, so units of one row differ in pace: a speed of 2 becomes
    // something from 1.8 to 2.2.
    const float speed = unit.Speed * (1 + Random::Shared().Float(-0.1f, 0.1f));
    if (unit.UnitType != UnitType::Zombie) return AttributesOfHuman(unit, speed, LevelAttempt::Current());
    // The player's upgrades count only for zombies on the player's team; a zombie of another team
    // gets the attributes of level 0.
    return AttributesOfZombie(unit, speed, teamId == Constant::PlayerZombieTeamId ? level : 0);
}

void AddSide(World& world, Entity entity, UnitType type) {
    if (type == UnitType::Zombie) return world.Add(entity, ZombieData());
    world.Add(entity, HumanData());
    world.Add(entity, BelongBuilding());
    if (type != UnitType::Human) return;
    world.Add(entity, EscapeEvaluate());
    world.Add(entity, AlertEvaluate());
}

void AddBody(World& world, Entity entity, const UnitDataConfig& unit, int teamId) {
    const UnitAttributes attributes = AttributesOf(unit, teamId, LevelOf(unit));
    // The place is optional. If there is one, SpeedData starts from it, so that the first movement
    // isn't reckoned from the origin.
    const Translation* at = world.TryGet<Translation>(entity);

    UnitData data{};
    data.UnitType = unit.UnitType;
    data.BehaviourHoldingTime = static_cast<float>(Random::Shared().Int(0, 10));
    const LevelDataConfig* level = LevelAttempt::Current().Level;
    // Zombies start at 1; others take the level's alert value, or 0 when no level is set.
    data.Offensive = unit.UnitType == UnitType::Zombie ? 1 : level ? level->DefaultAlertValue : 0;
    data.EnergyCost = unit.EnergyCost;
    world.Add(entity, data);
    world.Add(entity, TeamId{teamId});
    world.Add(entity, HPData{Value(attributes.Hp)});
    world.Add(entity, attributes.Attack);
    world.Add(entity, SpeedData(attributes.Speed, at ? at->Value : Float3()));
    world.Add(entity, DefenseData{attributes.DamageReduction});
    world.Add(entity, OutOfBattleData());
    // A small circle without radius until something else gives the unit other bounds.
    world.Add(entity, BoundsData{BoundsType::Circle, 0, {0.1f, 0.1f}, {}});
    world.Add(entity, ReadOnlyVariableData::BoneDataArray[static_cast<size_t>(unit.BoneType)]);
    world.Add(entity, Buffer<DamageEvent>());
    world.Add(entity, Buffer<RestoreHpEvent>());
    world.Add(entity, Buffer<ForceBuffer>());

    PathFollow path{};
    // No node is chosen yet, which fits the empty path buffer added below.
    path.PathNodeIndex = -1;
    world.Add(entity, path);
    world.Add(entity, Buffer<PathPos>());
    ORCA::ORCAAgent agent{};
    agent.teamId = teamId;
    agent.maxNeighbors_ = Constant::MaxNeighborCount;
    // Takes the strengthened speed, the same figure that SpeedData starts with.
    agent.maxSpeed_ = attributes.Speed;
    agent.neighborDist_ = 0.45f;
    agent.radius_ = 0.3f;
    agent.timeHorizon_ = 1;
    agent.timeHorizonObst_ = 0.05f;
    world.Add(entity, agent);
}

void AddMind(World& world, Entity entity) {
    world.Add(entity, AI::ActionHub());
    world.Add(entity, IdleEvaluate{0.1f, false});
    world.Add(entity, AttackEvaluate());
    world.Add(entity, ObeyEvaluate());
    world.Add(entity, ProtectEvaluate());
}

void AddPicture(World& world, Entity entity, const UnitDataConfig& unit) {
    world.Add(entity, Scale{Constant::Float3One});
    world.Add(entity, SpriteColor());
    world.Add(entity, SpriteUv());
    world.Add(entity, SpriteMatrix());
    world.Add(entity, SpriteTransform());
    SpriteSheetAnimationSystem::AddSpriteSheetAnimatorComponent(world, entity, PickLook(unit));
}

void AddSpecialities(World& world, Entity entity, const UnitDataConfig& unit) {
    // The level's step holds logic, buffs and weapons together, so a unit without a step gets none
    // of them. The owned level is used here whatever the team.
    const UpgradeConfig* step = unit.GetUpgradeConfig(LevelOf(unit));
    if (!step) return;
    // Each logic variable adds its own component, as SmokerLogicVariable does with SmokerData;
    // this is how a table row gives a unit its special behaviour.
    for (const auto& logic : step->UnitLogicVariableBases) logic->AddComponent(world, entity);
    for (const auto& buff : step->BuffVariableBases) buff->AddComponent(world, entity);
    // Both weapon slots are optional, and an empty one is passed over.
    const auto equip = [&](const std::optional<EquipWeapon>& weapon, bool isSecondary) {
        if (weapon)
            WeaponSystem::CreateWeapon(entity, weapon->DefaultWeaponId, weapon->Pos, weapon->TotalBulletCount,
                                       isSecondary);
    };
    equip(step->EquipWeapon, false);
    equip(step->SecondaryEquipWeapon, true);
}

// The effect is a child of the unit, so the place is an offset from the unit and not a point of
// the map.
void Show(World& world, Entity unit, SpriteSheetParticleValue effect, Float3 at) {
    SpriteSheetParticleSystem::CreateParticle(world, {.Id = effect, .Position = at, .Parent = unit});
}

// Humans of the player's side or of none are told from the enemy by a sign at their feet, and so is who was trained
// against zombies.
void AddTeamMark(World& world, Entity entity, UnitType type, int teamId) {
    using enum SpriteSheetParticleValue;
    const auto mark = [&](SpriteSheetParticleValue sign) { Show(world, entity, sign, {0, -0.1f, 0.05f}); };
    if (type == UnitType::Human && teamId == Constant::PlayerZombieTeamId) mark(FriendMark);
    if (type == UnitType::Human && teamId == Constant::StaticTeamId) mark(NeutralMark);
    // This tag can only come from a component added earlier, which is why HandleEntity calls this
    // function near its end.
    if (world.Has<AntiZombieSquad>(entity)) mark(EnemyMark);
}

} // namespace

// Empty when the unit id is unknown.
Entity UnitFactory::SpawnUnitEntity(int teamId, int unitId, Float3 at) {
    const std::vector<Entity> units = SpawnUnitEntities(teamId, unitId, 1, {&at, 1});
    return units.empty() ? Entity() : units[0];
}

std::vector<Entity> UnitFactory::SpawnUnitEntities(int teamId, int unitId, int count, std::span<const Float3> at) {
    const UnitDataConfig* unit = FindUnit(unitId);
    if (!unit) return {};
    // Each unit needs its own place, so the surplus is dropped: five units with three places
    // become three.
    if (count > static_cast<int>(at.size())) {
        Log::Error("{0} units have only {1} places", count, at.size());
        count = static_cast<int>(at.size());
    }
    World& world = World::Current();
    const std::vector<Entity> units = world.Create(UnitEntityArchetype(unit->UnitType), count);
    for (size_t i = 0; i < units.size(); ++i) {
        // The Z passed in is ignored; depth follows from Y, so that units lower or higher on the
        // map are sorted by where they stand.
        world.Set(units[i], Translation{{at[i].X, at[i].Y, at[i].Y * Constant::YRatio}});
        HandleEntity(teamId, units[i], world, unitId);
    }
    return units;
}

// With an unknown id the entity passed in is destroyed and an empty one returned, so callers must
// go on with the result and not with their own handle.
Entity UnitFactory::HandleEntity(int teamId, Entity entity, Engine::World& world, int unitId) {
    const UnitDataConfig* unit = FindUnit(unitId);
    if (!unit) {
        world.Destroy(entity);
        return {};
    }
    AddSide(world, entity, unit->UnitType);
    AddBody(world, entity, *unit, teamId);
    AddMind(world, entity);
    AddPicture(world, entity, *unit);
    AddSpecialities(world, entity, *unit);
    if (unit->IsMute) world.Add(entity, Mute());
    if (const auto& effect = unit->EffectOnSpawn) Show(world, entity, effect->GetParticleId(), effect->PosOffset);
    if (const auto& effect = unit->EffectOnDestroy)
        world.Add(entity, EffectOnDestroyData{effect->ParticleType, effect->GetParticleId(), effect->PosOffset});
    AddTeamMark(world, entity, unit->UnitType, teamId);
    return entity;
}

void UnitFactory::EquipWeapon(Entity entity, int weaponId, Float3 pos, int totalBullet, bool isSecondary) {
    WeaponSystem::CreateWeapon(entity, weaponId, pos, totalBullet, isSecondary);
}
// Leaves out the bullet count, which then is unlimited.
void UnitFactory::EquipWeapon(Entity entity, int weaponId, Float3 pos, bool isSecondary) {
    EquipWeapon(entity, weaponId, pos, WeaponSystem::Unlimited, isSecondary);
}

// Destroys nothing itself: each unit gets a damage event of MaxDamage and dies by the usual
// handling of damage.
void UnitFactory::KillAllZombies() {
    DamageEvent end;
    end.Damage = static_cast<float>(Constant::MaxDamage);
    World::Current().ForEach(With<UnitData>, [=](const TeamId& team, Buffer<DamageEvent>& damage) {
        // The team decides, not the kind of unit, so humans on the player's side are struck as
        // well.
        if (team.Value == Constant::PlayerZombieTeamId) damage.Add(end);
    });
}

} // namespace Dusktide
