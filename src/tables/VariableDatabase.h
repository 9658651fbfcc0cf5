/*
 * Defines one table of shared defaults: emojis for two moods, starting stats and settings for each
 * type of bone.
 */
#pragma once

#include "tables/player/StatType.h"
#include "tables/sprites/Emoji.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitType.h"

#include <map>

namespace Dusktide {

using BoneDataConfig = BoneData;

struct VariableDatabase {
    std::vector<Emoji> IdleEmojis, AfraidEmojis;
    // Get returns the table as const, so look entries up with find or at; operator[] won't
    // compile.
    std::map<StatType, float> DefaultStatValue;
    std::map<BoneType, BoneDataConfig> BoneDataConfigs;
};
REFLECT(VariableDatabase, IdleEmojis, AfraidEmojis, DefaultStatValue, BoneDataConfigs)

} // namespace Dusktide
