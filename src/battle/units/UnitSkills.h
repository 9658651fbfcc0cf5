#pragma once

#include "engine/core/Math.h"

namespace Dusktide {

using namespace Engine;

// The powers of special units that the player can call upon too. On the main thread; off the battlefield nothing
// happens.

struct ResentSoulData {
    float HpProportion; // of its victim's hit points, twice a second
    float ContinueTime;
};
// A ghost rises there, picks any enemy, flies to it and poisons it.
void FindEntityAddSkillEffect(Float3 at, const ResentSoulData& soul);

// Gives every zombie of the player around a point the same number of hit points: their average.
void ShareOfBloodInRangeZombie(float x, float y, float radius);

} // namespace Dusktide
