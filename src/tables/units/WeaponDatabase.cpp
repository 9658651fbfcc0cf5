/*
 * Looks weapons up by position, so Configs[n] must hold the weapon with Id n.
 */
#include "tables/units/WeaponDatabase.h"

namespace Dusktide {

const WeaponDataConfig* WeaponDatabase::FindWeapon(int id) const {
    return id >= 0 && id < static_cast<int>(Configs.size()) ? &Configs[static_cast<size_t>(id)] : nullptr;
}

} // namespace Dusktide
