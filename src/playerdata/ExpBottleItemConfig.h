#pragma once

#include "tables/player/ItemDatabase.h"

namespace Dusktide {

// Experience for one of the player's zombies, whose id is the data of its use. Whoever uses it takes it away.
struct ExpBottleItemConfig : ItemConfig {
    int Exp = 0;
    void OnUse(const std::any& userData, const std::function<void()>& onUse) const override;
};
REFLECT_DERIVED(ExpBottleItemConfig, ItemConfig, Exp)

} // namespace Dusktide
