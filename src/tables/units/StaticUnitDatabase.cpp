/*
 * Finds a static unit by guid across all kinds, in the order of GetFolderConfig; the first match
 * wins.
 */
#include "tables/units/StaticUnitDatabase.h"

#include <algorithm>

namespace Dusktide {

const StaticUnitDataConfig* StaticUnitDatabase::Find(std::string_view guid) const {
    for (const auto& [kind, rows] : GetFolderConfig()) {
        const auto found = std::ranges::find(*rows, guid, &StaticUnitDataConfig::StaticUnitGuid);
        // Points into the database's own rows, not into the temporary folder list, so it outlives
        // this call.
        if (found != rows->end()) return &*found;
    }
    return nullptr;
}

} // namespace Dusktide
