/*
 * Computes levels, the experience they need and the gains of zombies from fixed formulas, without
 * any state. The gains come in pairs: one function tells what a single level adds, the other what
 * all levels up to it have added, counted by OddLevels and EvenLevels.
 */
#include "tables/NumericalSetup.h"

#include "engine/core/Math.h"

#include <algorithm>
#include <cmath>

namespace Dusktide {
namespace {

// Levels up to this one that raise hit points and speed, and those that raise the attack.
int OddLevels(int level) { return level == 0 ? 0 : (level - 1) / 2 + 1; }
// Level 5 has two even levels, 2 and 4, and three odd ones. OddLevels must treat 0 apart, since (0
// - 1) / 2 is cut to 0 and would count one level.
int EvenLevels(int level) { return level / 2; }

} // namespace

// Level n needs 10 n, so 5 n (n - 1) were gathered before it. Scores of other players may be any number.
NumericalSetup::HonorLevel NumericalSetup::GetHonorLevel(int64_t totalExp) {
    // Divides the total instead of multiplying the level by 5, which keeps the numbers small near
    // the limit of int64_t.
    const auto isReached = [totalExp](int64_t level) { return level * (level - 1) <= totalExp / 5; };
    // Solves the quadratic equation for the level. A double can't hold each large int64_t exactly,
    // so the root is an estimate that the loops correct by whole levels. A negative total counts
    // as 0 here and stays on level 1.
    auto level = static_cast<int64_t>(0.5 + std::sqrt(0.25 + static_cast<double>(std::max<int64_t>(totalExp, 0)) / 5));
    while (level > 1 && !isReached(level)) --level;
    while (isReached(level + 1)) ++level;
    // A total of 65 reaches level 4, which begins at 60: 5 are gathered on it and 40 are needed.
    return {static_cast<int>(level), totalExp - 5 * level * (level - 1), level * 10};
}
int NumericalSetup::CalcUpgradeHonorLevelExp(int currentLevel) { return currentLevel * 10; }

// Grows by half with each level and is rounded down: level 2 with k = 1 gives 67.5, so 67.
int NumericalSetup::CalcUpgradeZombieExp(int currentLevel, float k) {
    return Engine::FloorToInt(std::pow(1.5f, static_cast<float>(currentLevel)) * 30 * k);
}

// The remainder is 1 for odd levels and 0 for even ones: with 100 hit points level 3 adds 20,
// level 4 nothing.
float NumericalSetup::CalcZombieHpUpgrade(int hp, int level) { return static_cast<float>(hp * (level % 2)) * 0.2f; }
float NumericalSetup::CalcZombieHpTotalUpgrade(int hp, int level) {
    return static_cast<float>(hp * OddLevels(level)) * 0.2f;
}
float NumericalSetup::CalcZombieSpeedUpgrade(float speed, int level) {
    return static_cast<float>(level % 2) * speed * 0.05f;
}
float NumericalSetup::CalcZombieSpeedTotalUpgrade(float speed, int level) {
    return static_cast<float>(OddLevels(level)) * speed * 0.05f;
}
// Here the even levels count: level % 2 - 1 is -1 for them and 0 for odd ones, and abs drops the
// sign. An attack of 50 gains 5 at level 4.
float NumericalSetup::CalcZombieAtkUpgrade(int atk, int level) {
    return static_cast<float>(atk) * std::abs(static_cast<float>(level % 2 - 1) * 0.1f);
}
float NumericalSetup::CalcZombieAtkTotalUpgrade(int atk, int level) {
    return static_cast<float>(atk * EvenLevels(level)) * 0.1f;
}
// Returns the size of the change as a positive amount for a positive interval, not the new
// interval.
float NumericalSetup::CalcZombieAtkIntervalUpgrade(float atkInterval, int level) {
    return std::abs(static_cast<float>(level % 2 - 1) * 0.05f) * atkInterval;
}
float NumericalSetup::CalcZombieAtkSpeedTotalUpgrade(float atkSpeed, int level) {
    return static_cast<float>(EvenLevels(level)) * atkSpeed * 0.05f;
}

} // namespace Dusktide
