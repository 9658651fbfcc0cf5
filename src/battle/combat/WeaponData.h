#pragma once

#include "engine/core/Math.h"
#include "tables/units/WeaponDatabase.h"

namespace Dusktide {

// A weapon is an entity of its own, a child of whoever holds it.

enum class WeaponAttackStatus {
    Waiting,
    StartAttack,
    MakeDamage, // in this frame it hits or fires
    Attacked,   // and swings out
};

struct WeaponData {
    Entity Parent; // its holder
    int WeaponIndex;
    WeaponType Type;
    WeaponAttackStatus AttackStatus;
    float AttackProgress; // of a blade, frames of its swing; of a gun, seconds since the shot
    int WeaponAtk;
    float WeaponAttackDistance, WeaponAttackInterval;
};
struct HandleData {
    Float3 Pos; // of the grip, from the holder's feet
};
struct MacheteData {};
struct SpearData {};

struct GunData {
    float MaxAttackAnimTime; // seconds that a shot takes
    float BulletSpeed;
    int MaxMagazineBulletCount, RemainBulletCount; // shots, whatever their number of pellets
    float ReloadTime, CurrentReloadProgress;
    bool Reloading;
    float AttackRepulseForce;
    Dusktide::EcsParticleType EcsParticleType; // of the muzzle flash
    SpriteSheetParticleValue ParticleId;

    GunData() = default;
    GunData(float attackInterval, float bulletSpeed, int maxMagazineBulletCount, float reloadTime,
            float attackRepulseForce, Dusktide::EcsParticleType particleType, SpriteSheetParticleValue particleId)
        : MaxAttackAnimTime(attackInterval * 0.5f), BulletSpeed(bulletSpeed),
          MaxMagazineBulletCount(maxMagazineBulletCount), RemainBulletCount(maxMagazineBulletCount),
          ReloadTime(reloadTime), CurrentReloadProgress(0), Reloading(false), AttackRepulseForce(attackRepulseForce),
          EcsParticleType(particleType), ParticleId(particleId) {}
};
using BulletDetailBuffer = BulletDetailDataConfig; // buffer of a gun: the pellets of a shot
// What a gun may still load. Without it there is no end of bullets.
struct TotalBullet {
    int OriginalCount, Count;
};

// The buffs that a weapon or a bullet passes on, held by an entity that all weapons of its kind share.
struct AttackBuffData {
    Entity BuffEntity;
};

// On the holder.
struct LinkWeaponData {
    Entity WeaponEntity, SecondaryWeaponEntity; // none: an empty hand
};
struct SwitchWeapon {}; // please
struct DropWeapon {};   // please

struct UseWeapon { // on a weapon: strike or fire
    using Rare = void;
};

// On the sign over the head of somebody who reloads.
struct Reloading {
    Entity Parent; // the holder
    Entity Weapon;
};

} // namespace Dusktide
