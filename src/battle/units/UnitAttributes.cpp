/*
 * Works out a new unit's attack, health and speed from its table row. Both public functions start
 * from AttributesInTable and then apply their side's factors and additions in a fixed order. That
 * order matters, because attack is cut to a whole number after each step.
 */
#include "battle/units/UnitAttributes.h"

#include "battle/world/LevelAttempt.h"
#include "tables/NumericalSetup.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {
namespace {

float Stat(StatType stat) { return LevelAttempt::Current().GetStatValue(stat); }

// Attacks stay whole numbers, cut off at each step.
void Multiply(int& attack, float times) { attack = Truncate<int>(static_cast<float>(attack) * times); }

// Speed comes from the caller, who may have varied it, and not from the row.
UnitAttributes AttributesInTable(const UnitDataConfig& unit, float speed) {
    UnitAttributes attributes;
    attributes.Attack.BasicAtk = unit.Atk;
    attributes.Attack.BasicAttackInterval = unit.AttackInterval;
    attributes.Attack.BasicAttackDistance = unit.AttackDistance;
    attributes.Attack.AttackRepulseForce = unit.AttackRepulseForce;
    attributes.Hp = static_cast<float>(unit.Hp);
    attributes.Speed = speed;
    return attributes;
}

} // namespace

UnitAttributes AttributesOfHuman(const UnitDataConfig& unit, float speed, const LevelAttempt& attempt) {
    using enum StatType;
    UnitAttributes attributes = AttributesInTable(unit, speed);
    AttackData& attack = attributes.Attack;
    // Separate calls cut attack separately: 5 times 1.5 is 7, and again 10, while 5 times 2.25
    // would give 11. Merging steps therefore changes results.
    const auto strengthen = [&](float atk, float hp, float movement) {
        Multiply(attack.BasicAtk, atk);
        attributes.Hp *= hp;
        attributes.Speed *= movement;
    };

    const float basic = attempt.GetStatValue(HumanBasicAttributesTimes);
    strengthen(basic, basic, basic);
    const float normal = attempt.GetStatValue(LevelNormalModeStrengthen);
    // A statistic of 0 means no strengthening here; used as a factor it would wipe out attack and
    // health.
    if (attempt.Difficulty == Difficulty::Normal && normal > 0) strengthen(normal, normal, 1);
    // These statistics are shares on top: 0.2 multiplies by 1.2.
    strengthen(1 + attempt.GetStatValue(HumanAttackStrengthen), 1 + attempt.GetStatValue(HumanHpStrengthen),
               1 + attempt.GetStatValue(HumanSpeedStrengthen));

    strengthen(attempt.TurnEnemyAttackUp, attempt.TurnEnemyHpUp, attempt.TurnEnemySpeedUp);
    attack.BasicAttackDistance *= attempt.TurnEnemyAttackDistanceUp;
    attack.BasicAttackInterval *= attempt.TurnEnemyAttackIntervalDown;
    attack.AttackRepulseForce *= attempt.TurnEnemyAttackRepulseForceUp;

    if (unit.IsBoss) {
        const float boss = attempt.TurnLevelChapterAddition;
        strengthen(boss, boss, boss);
        attack.BasicAttackDistance *= boss;
        // Divided, since a shorter interval is the stronger one: a factor of 2 halves it.
        attack.BasicAttackInterval /= boss;
        attack.AttackRepulseForce *= boss;
    }
    return attributes;
}

UnitAttributes AttributesOfZombie(const UnitDataConfig& unit, float speed, int level) {
    using enum StatType;
    using namespace NumericalSetup;
    UnitAttributes attributes = AttributesInTable(unit, speed);
    AttackData& attack = attributes.Attack;

    // The percentage covers base and upgrade but not the flat bonus below: 20 with an upgrade of 5
    // at 1.1 gives 27, and a bonus of 3.9 then adds 3.
    attack.BasicAtk = Truncate<int>((CalcZombieAtkTotalUpgrade(unit.Atk, level) + static_cast<float>(unit.Atk)) *
                                    Stat(ZombieMeleeDamagePercentage));
    attack.BasicAtk += Truncate<int>(Stat(ZombieMeleeDamage));
    attack.LeechLife = Stat(StatType::LeechLife);
    // Upgrades add attacks per second, not seconds: an interval of 2 is 0.5 a second, and a gain
    // of 0.3 makes it 1 / 0.8 = 1.25. An interval of 0 is left as it is, for it can't be inverted.
    if (unit.AttackInterval > 0) {
        const float speedOfAttacks = 1 / unit.AttackInterval;
        const float gained = CalcZombieAtkSpeedTotalUpgrade(speedOfAttacks, level);
        if (gained != 0) attack.BasicAttackInterval = 1 / (gained + speedOfAttacks);
    }
    attributes.Hp =
        (CalcZombieHpTotalUpgrade(unit.Hp, level) + attributes.Hp) * Stat(ZombieHealthPercentage) + Stat(ZombieHealth);
    // The upgrade is reckoned from the row's speed, so the variation in speed doesn't change it.
    attributes.Speed =
        (speed + CalcZombieSpeedTotalUpgrade(unit.Speed, level)) * Stat(ZombieSpeedPercentage) + Stat(ZombieSpeed);
    attributes.DamageReduction = Stat(StatType::DamageReduction);

    // Comes last, so it multiplies the flat bonuses too.
    const float basic = Stat(ZombieBasicAttributesTimes);
    Multiply(attack.BasicAtk, basic);
    attributes.Hp *= basic;
    attributes.Speed *= basic;
    return attributes;
}

} // namespace Dusktide
