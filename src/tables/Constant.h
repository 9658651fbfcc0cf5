#pragma once

#include "engine/core/Math.h"

namespace Dusktide {

using namespace Engine;

namespace Constant {

inline constexpr float YRatio = 0.1f; // a battle entity's depth is its height on the field times this
inline constexpr int MaxNeighborCount = 3;
inline constexpr float RVO_EPSILON = 0.00001f;
inline constexpr int UnitCost = 5; // of a path through a cell, for each enemy in it
inline constexpr int BlockCost = 99;
inline constexpr int MaxPlayerEntityCount = 5000;
inline constexpr Float3 Gravity{0, -9.81f, 0};
inline constexpr float ClosetDistance = 0.316f; // compared with squared distances: about 0.56 world units
inline constexpr int MaxDamage = 99999999;
inline constexpr Float3 Float3One{1, 1, 1};

inline constexpr int HomeBaseLevel = 0, PrologueLevel = 26; // after which there is a home; the escape

inline constexpr int DefaultZombieUnitId = 10000; // zombies count from here, humans below
inline constexpr int ExpBottleId = 50;
inline constexpr int BuildingUpgradeApplyId = 53;

inline constexpr int PlayerZombieTeamId = 0;
inline constexpr int HumanTeamId = 1;
inline constexpr int StaticTeamId = 2; // hostile to nobody
inline constexpr int Human2TeamId = 3;

constexpr Color Bytes(int red, int green, int blue, int alpha = 255) {
    return {red / 255.0f, green / 255.0f, blue / 255.0f, alpha / 255.0f};
}
inline constexpr Color MainGoalColor = Bytes(239, 197, 128);
inline constexpr Color BranchGoalColor = Bytes(247, 241, 222);
inline constexpr Color NoEnergyTipColor = Bytes(74, 155, 192);
inline constexpr Color HasEnemyTipColor = Bytes(169, 74, 69);
inline constexpr Color ColdDownTipColor = Bytes(0, 0, 0);

} // namespace Constant
} // namespace Dusktide
