#pragma once

#include "tables/player/ItemDatabase.h"

namespace Dusktide {

// Raises a building of the player's choice, without its price.
struct BuildingUpgradeItemConfig : ItemConfig {
    bool IsForUse() const override { return true; }
    void OnUse(const std::any& userData, const std::function<void()>& onUse) const override;
};
REFLECT_DERIVED(BuildingUpgradeItemConfig, ItemConfig)

} // namespace Dusktide
