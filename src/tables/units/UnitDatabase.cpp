#include "tables/units/UnitDatabase.h"

#include <algorithm>

namespace Dusktide {

const UpgradeConfig* UnitDataConfig::GetUpgradeConfig(int level) const {
    const auto next = std::ranges::upper_bound(UpgradeConfigs, level, {}, &UpgradeConfig::Level);
    return next == UpgradeConfigs.begin() ? nullptr : &next[-1];
}

const UnitDataConfig* UnitDatabase::FindUnit(int id) const {
    const auto& units = id < Constant::DefaultZombieUnitId ? HumanUnitDataConfigs : ZombieUnitDataConfigs;
    const auto found = std::ranges::find(units, id, &UnitDataConfig::UnitId);
    return found == units.end() ? nullptr : &*found;
}

} // namespace Dusktide
