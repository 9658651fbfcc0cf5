#pragma once

#include "battle/ai/Action.h"
#include "battle/bosses/Boss.h"
#include "tables/Value.h"

namespace Dusktide {

// A boss runs to a place, over whoever is in his way. The lane on the ground shows it before. ChargeSystem lets him
// run; when he has arrived or it was enough, his own system stops him.
struct BossCharge {
    using Rare = void;
    Float3 Point;
    float Warning; // seconds until he runs
    FixValue Speed{1, 0};
    float RemainTime = 10; // for those who don't run until they are there
    bool Enable = false;   // he runs
    Float3 LastTrail{};    // where he has last left something behind
};

struct ChargeMark { // a piece of the lane to that place
    Float3 Point;
};

void PrepareCharge(Entity boss, Float3 from, const BossCharge& charge);
void StopCharge(Entity boss, ObeyEvaluate& obey);

} // namespace Dusktide
