#pragma once

#include "battle/effects/Emoji.h"
#include "battle/world/UnitData.h"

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
