/*
 * Finds a unit's skins, then one skin among them, by linear search. Either step gives null for an
 * unknown id, so callers check between the two.
 */
#include "tables/units/UnitSkinDatabase.h"

#include "tables/Constant.h"

#include <algorithm>

namespace Dusktide {

const UnitSkinSpriteConfig* UnitSkinDataConfig::FindSkinSpriteConfig(int skinId) const {
    const auto found = std::ranges::find(UnitSkinSpriteConfigs, skinId, &UnitSkinSpriteConfig::SKinId);
    return found == UnitSkinSpriteConfigs.end() ? nullptr : &*found;
}

const UnitSkinDataConfig* UnitSkinDatabase::FindUnitSkin(int unitId) const {
    // The id alone picks the table, so an entry put into the other one is never found.
    const auto& units = unitId < Constant::DefaultZombieUnitId ? HumanUnitSkinDataConfigs : ZombieUnitSkinDataConfigs;
    const auto found = std::ranges::find(units, unitId, &UnitSkinDataConfig::UnitId);
    return found == units.end() ? nullptr : &*found;
}

} // namespace Dusktide
