/*
 * Builds a weapon entity from its table row and puts it into one of its holder's two hands, in
 * place of what was there. The main hand also writes its attack values into the holder's
 * AttackData; the secondary one leaves them alone. Guns, spears and machetes then get their own
 * components, and weapons with hit points can be damaged. Buffs live on one entity per weapon
 * index, to which the weapons of that kind refer.
 */
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/WeaponData.h"
#include "battle/combat/WeaponSystem.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/units/UnitData.h"
#include "battle/world/LevelAttempt.h"
#include "engine/ecs/Transform.h"
#include "tables/ConfigComponent.h"

#include <stdexcept>

namespace Dusktide {
namespace {

struct SharedBuffs { // of all weapons of one kind
    int WeaponIndex;
};

// The first weapon of a kind creates the entity, and later ones find it by their index. The buffs
// passed in therefore matter only on that first call.
Entity FindBuffs(World& world, int weaponIndex, const BuffVariables& buffs) {
    Entity shared;
    world.ForEachInOrder([&](Entity entity, const SharedBuffs& of) {
        if (of.WeaponIndex == weaponIndex) shared = entity;
    });
    if (shared) return shared;
    shared = world.Create(SharedBuffs{weaponIndex}, BuffCreator{}, Buffer<ActingOnEntityBuffer>());
    for (const auto& buff : buffs) buff->AddComponent(world, shared);
    return shared;
}

void AddGun(World& world, Entity weapon, const WeaponDataConfig& config, int totalBullet) {
    const EffectDeployConfig& flash = config.OpenFireParticle;
    world.Add(weapon, GunData(config.AttackInterval, config.BulletSpeed, config.MaxMagazineBulletCount,
                              config.ReloadTime, config.AttackRepulseForce, flash.ParticleType, flash.GetParticleId()));
    Buffer<BulletDetailBuffer> pellets;
    for (const BulletDetailDataConfig& pellet : config.BulletDataConfig.Detail) pellets.Add(pellet);
    world.Add(weapon, std::move(pellets));
    // A gun without TotalBullet has no limit, so the component is left out instead of holding a
    // special number.
    if (totalBullet != WeaponSystem::Unlimited) world.Add(weapon, TotalBullet{totalBullet, totalBullet});
}

void TakeInHand(World& world, Entity holder, const WeaponDataConfig& config) {
    AttackData* attack = world.Edit<AttackData>(holder);
    if (!attack) return;
    attack->WeaponAtk = config.Attack;
    // The bonus is cut to a whole number: an Attack of 10 and a stat of 2.7 give 12. It goes to
    // the holder only; the weapon's own WeaponData keeps the plain Attack.
    if (config.Type == WeaponType::Gun && world.Has<ZombieData>(holder))
        attack->WeaponAtk += Truncate<int>(LevelAttempt::Current().GetStatValue(StatType::ZombieLongRangeDamage));
    attack->WeaponAttackInterval = config.AttackInterval;
    attack->WeaponAttackDistance = config.AttackDistance;
}

} // namespace

void WeaponSystem::CreateWeapon(Entity holder, int weaponIndex, Float3 pos, int totalBullet, bool isSecondary) {
    const WeaponDataConfig* config = ConfigComponent::Get<WeaponDatabase>()->FindWeapon(weaponIndex);
    // Both checks come before anything is created, so neither an unknown index nor a missing
    // holder leaves a loose weapon behind.
    if (!config) throw std::out_of_range("there is no weapon " + std::to_string(weaponIndex));
    Engine::World& world = World::Current();
    if (!world.Exists(holder)) return;

    const WeaponData data{holder, weaponIndex,    config->Type,           WeaponAttackStatus::Waiting,
                          0,      config->Attack, config->AttackDistance, config->AttackInterval};
    const Entity weapon =
        world.Create(data, HandleData{pos}, Parent{holder}, LocalToParent{}, Translation{}, Rotation{},
                     Scale{{1, 1, 1}}, LocalToWorld{}, SpriteColor{}, SpriteMatrix{},
                     ReadOnlySpriteData::WeaponSpriteUvScaleDataArray[static_cast<size_t>(weaponIndex)]);
    const LinkWeaponData* old = world.TryGet<LinkWeaponData>(holder);
    // A copy, so that the weapon in the other hand is kept. The reference below points into this
    // copy, which must be written back after the exchange.
    LinkWeaponData link = old ? *old : LinkWeaponData{};
    Entity& hand = isSecondary ? link.SecondaryWeaponEntity : link.WeaponEntity;
    world.Destroy(std::exchange(hand, weapon)); // or it would stand upright in its holder, and over his body
    world.Add(holder, link);
    if (!isSecondary) TakeInHand(world, holder, *config);

    if (config->Type == WeaponType::Gun) AddGun(world, weapon, *config, totalBullet);
    if (config->Type == WeaponType::Spear) world.Add(weapon, SpearData{});
    if (config->Type == WeaponType::Machete) world.Add(weapon, MacheteData{});
    // Without hit points there is no buffer for hits either, and DamageSystem::HurtThings passes
    // the weapon by.
    if (config->Hp > 0) {
        world.Add(weapon, HPData{Value(static_cast<float>(config->Hp))});
        world.Add(weapon, Buffer<DamageEvent>());
    }
    if (const auto& buffs = config->AttackBuffVariableBases)
        world.Add(weapon, AttackBuffData{FindBuffs(world, weaponIndex, *buffs)});
}

} // namespace Dusktide
