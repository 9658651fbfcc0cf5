#pragma once

#include <cstdint>

namespace Dusktide {

// The fixed formulas of the game's balance.
namespace NumericalSetup {

inline constexpr int CompleteLevelExpReward = 10;
inline constexpr int ZombieMaxLevel = 10;

struct HonorLevel {
    int Level;
    int64_t Exp;       // gathered on this level
    int64_t NextLevel; // needed for the next
    friend bool operator==(const HonorLevel&, const HonorLevel&) = default;
};
HonorLevel GetHonorLevel(int64_t totalExp);
int CalcUpgradeHonorLevelExp(int currentLevel);

int CalcUpgradeZombieExp(int currentLevel, float k); // needed for the next level

// What special zombies gain: odd levels raise hit points and speed, even ones attack and attack speed. "Total" is what
// a level has gathered, the others what it adds to the one before.
float CalcZombieHpUpgrade(int hp, int level);
float CalcZombieHpTotalUpgrade(int hp, int level);
float CalcZombieSpeedUpgrade(float speed, int level);
float CalcZombieSpeedTotalUpgrade(float speed, int level);
float CalcZombieAtkUpgrade(int atk, int level);
float CalcZombieAtkTotalUpgrade(int atk, int level);
float CalcZombieAtkIntervalUpgrade(float atkInterval, int level);
float CalcZombieAtkSpeedTotalUpgrade(float atkSpeed, int level);

} // namespace NumericalSetup
} // namespace Dusktide
