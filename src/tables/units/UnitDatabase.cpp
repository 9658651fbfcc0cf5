/*
 * Lookups over the unit tables. A lookup that finds nothing gives null, and a hit points into the
 * table itself, so it is valid only as long as the table stays unchanged.
 */
#include "tables/units/UnitDatabase.h"

#include <algorithm>

namespace Dusktide {

const UpgradeConfig* UnitDataConfig::GetUpgradeConfig(int level) const {
    // Needs UpgradeConfigs in ascending order of Level. With steps at 1, 5 and 10, level 7 stops
    // at 10 and gives the step before it, 5; level 0 gives null.
    const auto next = std::ranges::upper_bound(UpgradeConfigs, level, {}, &UpgradeConfig::Level);
    return next == UpgradeConfigs.begin() ? nullptr : &next[-1];
}

std::vector<int> UnitDataConfig::WithCompany() const {
    std::vector<int> units{UnitId};
    for (const UpgradeConfig& step : UpgradeConfigs)
        if (step.SwitchUnitId != -1 && !std::ranges::count(units, step.SwitchUnitId))
            units.push_back(step.SwitchUnitId);
    return units;
}

const UnitDataConfig* UnitDatabase::FindUnit(int id) const {
    const auto& units = id < Constant::DefaultZombieUnitId ? HumanUnitDataConfigs : ZombieUnitDataConfigs;
    const auto found = std::ranges::find(units, id, &UnitDataConfig::UnitId);
    return found == units.end() ? nullptr : &*found;
}

} // namespace Dusktide
