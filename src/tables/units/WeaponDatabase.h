#pragma once

#include "tables/sprites/EffectDeployConfig.h"
#include "tables/units/BuffVariable.h"

#include <map>
#include <optional>

namespace Dusktide {

enum class WeaponType { Machete, Spear, Gun };
ENUM_NAMES(WeaponType, Machete, Spear, Gun)

// One pellet of a shot.
struct BulletDetailDataConfig {
    Float2 Offset;                  // where it starts: sideways, and along the shot
    float Angle = 0;                // degrees off the aim, counter-clockwise
    bool IsTrack = false;           // follows its target
    bool NeedFindNewTarget = false; // and takes another when that one is gone
    int MaxPenetrateCount = 1;      // hits until it is used up
    float MaxDistance = -1;         // world units; -1: no limit
};
REFLECT(BulletDetailDataConfig, Offset, Angle, IsTrack, NeedFindNewTarget, MaxPenetrateCount, MaxDistance)

struct BulletDataConfig {
    std::vector<BulletDetailDataConfig> Detail;
};
REFLECT(BulletDataConfig, Detail)

struct WeaponDataConfig {
    std::string Sprite;       // of the battle atlas
    std::string BulletSprite; // empty: none
    int Id = 0;               // its place in the table
    std::string Name, Desc;
    bool AddToPictorialBook = false;
    int Attack = 0;
    float AttackInterval = 1;
    float AttackDistance = 0;
    int Hp = 0;          // above 0 it can break
    Float3 HandleOffset; // of the picture's middle from the grip
    WeaponType Type = WeaponType::Machete;

    // Guns.
    float BulletSpeed = 0;
    int MaxMagazineBulletCount = 0; // shots, whatever their number of pellets
    float ReloadTime = 0;
    float AttackRepulseForce = 0;
    EffectDeployConfig OpenFireParticle;
    Float3 MuzzleOffset;
    Dusktide::BulletDataConfig BulletDataConfig;

    std::optional<BuffVariables> AttackBuffVariableBases; // for those it hits
};
REFLECT(WeaponDataConfig, Sprite, BulletSprite, Id, Name, Desc, AddToPictorialBook, Attack, AttackInterval,
        AttackDistance, Hp, HandleOffset, Type, BulletSpeed, MaxMagazineBulletCount, ReloadTime, AttackRepulseForce,
        OpenFireParticle, MuzzleOffset, BulletDataConfig, AttackBuffVariableBases)

// An entry of a weapon library: which share of a group gets this weapon, and how many at most.
struct WeaponDetail {
    int Id = -1; // -1: bare hands
    int Weight = 0;
    int Limit = 0;
};
REFLECT(WeaponDetail, Id, Weight, Limit)

struct WeaponDatabase {
    std::vector<WeaponDataConfig> Configs;
    std::map<std::string, std::vector<WeaponDetail>> WeaponLibrary;

    const WeaponDataConfig* FindWeapon(int id) const;
};
REFLECT(WeaponDatabase, Configs, WeaponLibrary)

// A weapon in somebody's hands.
struct EquipWeapon {
    WeaponType Type = WeaponType::Machete;
    int DefaultWeaponId = 0;
    int TotalBulletCount = -1; // beside the magazine; -1: without end
    Float3 Pos;                // of the grip
};
REFLECT(EquipWeapon, Type, DefaultWeaponId, TotalBulletCount, Pos)

} // namespace Dusktide
