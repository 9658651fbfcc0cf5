/*
 * Numbers the statistics that upgrades can name, and gives each its name as text. The values are
 * implicit and run from 0 to 41, so they depend on the order of the list.
 */
#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// What a player's power is made of. Upgrades raise these numbers; the battle, the shops and the home base read them.
enum class StatType {
    // There is no entry for "none": a value-initialised StatType, such as the default in
    // UpgradeEffectConfig, is this one.
    EnergyIncreasePerSecond,
    EnergyMaxLimit,
    BloodMaxLimit,
    BrainMaxLimit,
    ZombieMeleeDamage,
    ZombieHealth,
    ZombieSpeed,
    DrawBloodIncrease,
    DrawBrainIncrease,
    ZombieLongRangeDamage,
    DamageReduction,
    RestoreHealthAfterOutBattle,
    LeechLife,
    SkillTrigger,
    InitialEnergy,
    SummonColdDown,
    EnergyRecycle,
    CollectEnergyByKill,
    AdditionalSummon,
    SummonNoCost,
    ProbabilityOfInfection,
    BloodIncreasePerSecond,
    BrainIncreasePerSecond,
    LowDownSpawnZombieEnergy,
    ZombieBasicAttributesTimes,
    // A statistic of its own beside ZombieMeleeDamage, as with health and speed below; an upgrade
    // row names just one of the two. ZombieLongRangeDamage has no such partner.
    ZombieMeleeDamagePercentage,
    ZombieHealthPercentage,
    ZombieSpeedPercentage,
    HumanBasicAttributesTimes,
    ZombieMaxLevel,
    ZombieGetExp,
    DrawIdeaMachineDurable,
    DrawIdeaPower,
    DrawIdeaPersonEndure,
    DrawIdeaGameTime,
    HumanAttackStrengthen,
    HumanHpStrengthen,
    HumanSpeedStrengthen,
    HumanCountAdd,
    OfflineRewardMaxTime,
    LevelNormalModeStrengthen,
    // Number 41. An entry added after it leaves the other numbers alone, while one put in the
    // middle shifts all that follow.
    SkillColdDown,
};
// Repeats the enumerators one for one, so a new one has to be added in both places.
ENUM_NAMES(StatType, EnergyIncreasePerSecond, EnergyMaxLimit, BloodMaxLimit, BrainMaxLimit, ZombieMeleeDamage,
           ZombieHealth, ZombieSpeed, DrawBloodIncrease, DrawBrainIncrease, ZombieLongRangeDamage, DamageReduction,
           RestoreHealthAfterOutBattle, LeechLife, SkillTrigger, InitialEnergy, SummonColdDown, EnergyRecycle,
           CollectEnergyByKill, AdditionalSummon, SummonNoCost, ProbabilityOfInfection, BloodIncreasePerSecond,
           BrainIncreasePerSecond, LowDownSpawnZombieEnergy, ZombieBasicAttributesTimes, ZombieMeleeDamagePercentage,
           ZombieHealthPercentage, ZombieSpeedPercentage, HumanBasicAttributesTimes, ZombieMaxLevel, ZombieGetExp,
           DrawIdeaMachineDurable, DrawIdeaPower, DrawIdeaPersonEndure, DrawIdeaGameTime, HumanAttackStrengthen,
           HumanHpStrengthen, HumanSpeedStrengthen, HumanCountAdd, OfflineRewardMaxTime, LevelNormalModeStrengthen,
           SkillColdDown)

} // namespace Dusktide
