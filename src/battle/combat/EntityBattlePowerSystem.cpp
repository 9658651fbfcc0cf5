/*
 * Puts numbers on the strength of both sides. The player's comes from saved progress and the
 * tables: upgrades, skills and the units of the chosen team. The enemy's is summed from the living
 * units in the world and needs no tables. The two use different formulas, so a change to one does
 * not carry over to the other. The update only stores the enemy's sum, and runs only in test
 * builds.
 */
#include "battle/combat/EntityBattlePowerSystem.h"

#include "battle/combat/AttackData.h"
#include "battle/combat/Dead.h"
#include "battle/units/UnitData.h"
#include "engine/core/Format.h"
#include "engine/ecs/Step.h"
#include "framework/build/BuildConfiguration.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/GameUtility.h"
#include "tables/NumericalSetup.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/WeaponDatabase.h"

namespace Dusktide {

using namespace NumericalSetup;

namespace {

float PowerOf(const UnitDataConfig& unit, int level, const WeaponDatabase& weapons) {
    const UpgradeConfig* step = unit.GetUpgradeConfig(level);
    // A level without a step or a weapon falls back on the unit's own range, and without a step
    // one unit is counted per spawn.
    const WeaponDataConfig* weapon =
        step && step->EquipWeapon ? weapons.FindWeapon(step->EquipWeapon->DefaultWeaponId) : nullptr;
    const float range = weapon ? weapon->AttackDistance : unit.AttackDistance;
    const float speed = unit.Speed + CalcZombieSpeedTotalUpgrade(unit.Speed, level);
    const float hp = static_cast<float>(unit.Hp) + CalcZombieHpTotalUpgrade(unit.Hp, level);
    const float atk = static_cast<float>(unit.Atk) + CalcZombieAtkTotalUpgrade(unit.Atk, level);
    // An interval of 0 would divide by zero, so it adds no blows of its own.
    const float blows = (unit.AttackInterval > 0 ? 1 / unit.AttackInterval : 0) +
                        CalcZombieAtkSpeedTotalUpgrade(unit.AttackInterval, level);
    const float power = range * 100 + speed * 100 + hp + atk * blows * static_cast<float>(step ? step->SpawnCount : 1);
    // Dear units count for less. Range 1, speed 2, 100 hit points and 10 damage once a second make
    // 410; at a cost of 4 that is 410 / 2 * 0.5 = 102.5.
    return power / std::sqrt(unit.EnergyCost > 0 ? unit.EnergyCost : 1) * 0.5f;
}

} // namespace

float EntityBattlePowerSystem::GetPlayerBattlePower() {
    const auto* units = ConfigComponent::Get<UnitDatabase>();
    const auto* weapons = ConfigComponent::Get<WeaponDatabase>();
    if (!units || !weapons) return 0;
    UserData& player = UserData::Instance();
    const auto levels = [&](UpgradeType type) {
        const auto found = player.UpgradeTypeTotalLevel.find(type);
        return found == player.UpgradeTypeTotalLevel.end() ? 0 : found->second;
    };
    // Three levels in all give 3 * 150 + 50 = 500, and a skill of level 2 adds 1000.
    auto power = static_cast<float>((levels(UpgradeType::Ability) + levels(UpgradeType::Physique)) * 150 + 50);
    for (const auto& [id, skill] : player.CharacterSkills) power += static_cast<float>(skill.Level * 500);
    for (const int id : player.GetSelectTeam().UnitIds) {
        // -1 is an empty place in the team. Ids missing from the table or from the player's
        // zombies add nothing.
        const UnitDataConfig* unit = id == -1 ? nullptr : units->FindUnit(id);
        const ZombieDetailData* zombie = unit ? player.GetZombieDetailData(id) : nullptr;
        if (zombie) power += PowerOf(*unit, zombie->Level, *weapons);
    }
    return power;
}

double EntityBattlePowerSystem::GetBattleCalcPower(const AttackData& attack, const HPData& hp) {
    const float interval = attack.AttackInterval();
    if (interval <= 0) return 0;
    // Uses the full hit points, so wounds don't lower it: 200 of them with 10 damage every 0.5
    // seconds give 200 * 20 / 50 = 80.
    return hp.Hp.OriginalValue * (1 / interval * static_cast<float>(attack.Atk())) / 50;
}

double EntityBattlePowerSystem::GetEnemyBattlePower(Engine::World& world) {
    double sum = 0;
    world.ForEachInOrder(With<UnitData>, Without<Dead>,
                         [&](const AttackData& attack, const HPData& hp, const TeamId& team) {
                             if (GameUtility::IsPlayerEnemy(team.Value)) sum += GetBattleCalcPower(attack, hp);
                         });
    return sum;
}

void EntityBattlePowerSystem::OnCreate() {
    Enabled = KorvaneFramework::Runtime::BuildConfiguration::Instance().BuildForTest;
}

void EntityBattlePowerSystem::OnUpdate() { EnemyBattlePower = GetEnemyBattlePower(World()); }

} // namespace Dusktide

SYSTEM(Dusktide::EntityBattlePowerSystem)
