#pragma once

#include "framework/audio/AudioEnum.h"
#include "tables/Constant.h"
#include "tables/player/Currency.h"
#include "tables/units/UnitLogicVariable.h"
#include "tables/units/UnitType.h"
#include "tables/units/WeaponDatabase.h"

namespace Dusktide {

enum class BoneType { Normal, Tall, Fat };
ENUM_NAMES(BoneType, Normal, Tall, Fat)

// What a unit is from this level on.
struct UpgradeConfig {
    int Level = 0;
    std::string Desc;
    std::optional<Dusktide::EquipWeapon> EquipWeapon, SecondaryEquipWeapon;
    UnitLogicVariables UnitLogicVariableBases;
    BuffVariables BuffVariableBases;
    int SpawnCount = 1;               // units a summon
    int MaxSpawnCount = -1;           // on the field; -1: no limit
    int SummonCountBeforeSwitch = -1; // after so many summons one brings another unit; -1: never
    int SwitchUnitId = -1;
};
REFLECT(UpgradeConfig, Level, Desc, EquipWeapon, SecondaryEquipWeapon, UnitLogicVariableBases, BuffVariableBases,
        SpawnCount, MaxSpawnCount, SummonCountBeforeSwitch, SwitchUnitId)

struct UnitDataConfig {
    std::string Sprite; // the portrait
    int UnitId = 0;
    std::string Name, Desc;
    bool IsBoss = false;
    bool IsMute = false; // a plant, a machine, a mirage: no speech bubbles
    bool CanJump = true;
    bool AddToPictorialBook = false;
    Dusktide::UnitType UnitType = Dusktide::UnitType::Zombie;
    Dusktide::BoneType BoneType = Dusktide::BoneType::Normal;
    int Atk = 0;
    int Hp = 0;
    float Speed = 0;
    float AttackDistance = 0;
    float AttackInterval = 0;     // seconds
    float AttackRepulseForce = 0; // 0.1 shoves by a third of a unit, 0.2 by more than a whole one
    float EnergyCost = 0;
    float ColdDown = 0;                                // seconds between summons
    float UpgradeKPara = 1;                            // how dear its levels are
    KorvaneFramework::Runtime::AudioEnum AudioAsset{}; // its voice
    std::vector<UpgradeConfig> UpgradeConfigs;         // by level
    std::optional<EffectDeployConfig> EffectOnSpawn, EffectOnDestroy;

    const UpgradeConfig* GetUpgradeConfig(int level) const;
    std::vector<int> WithCompany() const; // itself, and those who come along now and then when it is summoned
};
REFLECT(UnitDataConfig, Sprite, UnitId, Name, Desc, IsBoss, IsMute, CanJump, AddToPictorialBook, UnitType, BoneType,
        Atk, Hp, Speed, AttackDistance, AttackInterval, AttackRepulseForce, EnergyCost, ColdDown, UpgradeKPara,
        AudioAsset, UpgradeConfigs, EffectOnSpawn, EffectOnDestroy)

struct UnitDatabase {
    std::vector<UnitDataConfig> HumanUnitDataConfigs;  // ids below 10000
    std::vector<UnitDataConfig> ZombieUnitDataConfigs; // from 10000 on

    const UnitDataConfig* FindUnit(int id) const;
};
REFLECT(UnitDatabase, HumanUnitDataConfigs, ZombieUnitDataConfigs)

struct CurrencyRewardData {
    CurrencyType Type;
    int64_t Count;
};
REFLECT(CurrencyRewardData, Type, Count)

struct ItemRewardData {
    int Id;
    bool UseCustomPosition;
    Float3 CustomPosition; // where the item drops; else where its owner fell
    float Probability;     // 0 to 1
};
REFLECT(ItemRewardData, Id, UseCustomPosition, CustomPosition, Probability)

// Buffers: what a unit leaves behind when it dies.
struct DestroyRewardData {
    CurrencyRewardData Value;
};
REFLECT(DestroyRewardData, Value)
struct DestroyRewardItem {
    ItemRewardData Value;
};
REFLECT(DestroyRewardItem, Value)

// A group of units that a level's scene places.
struct UnitDeployConfig {
    Dusktide::UnitType UnitType = Dusktide::UnitType::Human;
    int TeamId = Constant::HumanTeamId;
    int Id = 0;
    int Number = 0;
    std::vector<DestroyRewardData> DestroyRewardDataList;
    std::vector<DestroyRewardItem> DestroyRewardItemList;
};
REFLECT(UnitDeployConfig, UnitType, TeamId, Id, Number, DestroyRewardDataList, DestroyRewardItemList)

} // namespace Dusktide
