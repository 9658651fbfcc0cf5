/*
 * Runs a stand with one human who has no fight of his own to drive him. GenerateShooter must come
 * first, as the other calls act on the unit it made. A timed Shoot only starts the clock; OnUpdate
 * then advances the unit's attack time and fires whenever its interval has passed. Firing means
 * adding UseWeapon to the linked weapon.
 */
#include "battle/hazards/ShootingRange.h"

#include "battle/combat/AttackData.h"
#include "battle/combat/WeaponData.h"
#include "battle/units/UnitData.h"
#include "battle/units/UnitFactory.h"
#include "engine/core/Time.h"
#include "tables/Constant.h"

namespace Dusktide {

void ShootingRange::GenerateShooter() {
    IsShoot = false;
    World::Current().Destroy(Shooter);
    Shooter = UnitFactory::SpawnUnitEntity(Constant::HumanTeamId, UnitId, Owner().WorldPosition());
    const BoneData* bones = TryGet<BoneData>(Shooter);
    // The weapon is placed at the left hand, so a unit without BoneData keeps what it has.
    if (WeaponId != -1 && bones) UnitFactory::EquipWeapon(Shooter, WeaponId, bones->LeftHandPos, false);
}

void ShootingRange::Shoot(int seconds) {
    // A second call starts the time over instead of adding to it.
    ShootTime = Value(static_cast<float>(seconds));
    IsShoot = true;
}

void ShootingRange::ShootOnce() {
    const BoneData* bones = TryGet<BoneData>(Shooter);
    if (WeaponId == -1 || !bones) return;
    UnitFactory::EquipWeapon(Shooter, WeaponId, bones->LeftHandPos, false);
    Shoot();
}

void ShootingRange::Switch() {
    if (Exists(Shooter)) World::Current().Add(Shooter, SwitchWeapon{});
}

void ShootingRange::OnUpdate() {
    if (!IsShoot) return;
    ShootTime.CurrentValue -= Time::Delta();
    // The frame in which the time runs out still goes on below and may fire a last shot.
    if (ShootTime.CurrentValue < 0) IsShoot = false;
    AttackData* attack = Edit<AttackData>(Shooter);
    if (!attack) return;
    attack->CurrentAttackTime += Time::Delta();
    if (attack->CurrentAttackTime <= attack->AttackInterval()) return;
    // Starts again from zero, so there is at most one shot a frame.
    attack->CurrentAttackTime = 0;
    Shoot();
}

void ShootingRange::Shoot() {
    const GunData* gun = TryGet<GunData>(Gun());
    // A gun without bullets is left alone.
    if (gun && gun->RemainBulletCount > 0) World::Current().Add(Gun(), UseWeapon{});
}

Entity ShootingRange::Gun() const {
    const LinkWeaponData* link = TryGet<LinkWeaponData>(Shooter);
    return link ? link->WeaponEntity : Entity();
}

} // namespace Dusktide
