#include "tables/NumericalSetup.h"

#include "engine/core/Math.h"

#include <cmath>

namespace Dusktide {
namespace {

// Levels up to this one that raise hit points and speed, and those that raise the attack.
int OddLevels(int level) { return level == 0 ? 0 : (level - 1) / 2 + 1; }
int EvenLevels(int level) { return level / 2; }

} // namespace

NumericalSetup::HonorLevel NumericalSetup::GetHonorLevel(int64_t totalExp) {
    HonorLevel honor{1, totalExp, CalcUpgradeHonorLevelExp(1)};
    while (honor.Exp >= honor.NextLevel) {
        honor.Exp -= honor.NextLevel;
        honor.NextLevel = CalcUpgradeHonorLevelExp(++honor.Level);
    }
    return honor;
}
int NumericalSetup::CalcUpgradeHonorLevelExp(int currentLevel) { return currentLevel * 10; }

int NumericalSetup::CalcUpgradeZombieExp(int currentLevel, float k) {
    return FloorToInt(std::pow(1.5f, static_cast<float>(currentLevel)) * 30 * k);
}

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
float NumericalSetup::CalcZombieAtkUpgrade(int atk, int level) {
    return static_cast<float>(atk) * std::abs(static_cast<float>(level % 2 - 1) * 0.1f);
}
float NumericalSetup::CalcZombieAtkTotalUpgrade(int atk, int level) {
    return static_cast<float>(atk * EvenLevels(level)) * 0.1f;
}
float NumericalSetup::CalcZombieAtkIntervalUpgrade(float atkInterval, int level) {
    return std::abs(static_cast<float>(level % 2 - 1) * 0.05f) * atkInterval;
}
float NumericalSetup::CalcZombieAtkSpeedTotalUpgrade(float atkSpeed, int level) {
    return static_cast<float>(EvenLevels(level)) * atkSpeed * 0.05f;
}

} // namespace Dusktide
