#pragma once

#include "battle/combat/AttackData.h"

namespace Dusktide {

struct LevelAttempt;
struct UnitDataConfig;

// What a new unit can do: its table row, strengthened by the player's statistics and the level.
struct UnitAttributes {
    AttackData Attack;
    float Hp = 0;
    float Speed = 0;
    float DamageReduction = 0;
};

UnitAttributes AttributesOfHuman(const UnitDataConfig& unit, float speed, const LevelAttempt& attempt);
UnitAttributes AttributesOfZombie(const UnitDataConfig& unit, float speed, int level); // 0: without its upgrades

} // namespace Dusktide
