#pragma once

#include "battle/units/UnitData.h"
#include "tables/player/StatType.h"
#include "tables/sprites/Emoji.h"
#include "tables/units/UnitDatabase.h"

#include <map>

namespace Dusktide {

using BoneDataConfig = BoneData;

enum class DialogueDirection { Right, Left };
ENUM_NAMES(DialogueDirection, Right, Left)

struct VariableDatabase {
    std::vector<Emoji> IdleEmojis, AfraidEmojis;
    std::map<StatType, float> DefaultStatValue;
    std::map<BoneType, BoneDataConfig> BoneDataConfigs;
    std::map<DialogueDirection, std::string> SayDialogs; // templates, as the two that follow
    std::string NarratorSayDialog;
    std::string MenuDialog;
};
REFLECT(VariableDatabase, IdleEmojis, AfraidEmojis, DefaultStatValue, BoneDataConfigs, SayDialogs, NarratorSayDialog,
        MenuDialog)

} // namespace Dusktide
