#pragma once

#include "battle/units/UnitData.h"
#include "tables/sprites/Emoji.h"

#include <array>

namespace Dusktide {

struct VariableDatabase;

// Small tables that battle loops read.
struct ReadOnlyVariableData {
    static inline std::vector<Emoji> IdleEmojis, AfraidEmojis;
    static inline std::array<BoneData, 3> BoneDataArray; // by BoneType

    static void Create(const VariableDatabase& variables);
};

} // namespace Dusktide
