#pragma once

#include "playerdata/UserData.h"

namespace Dusktide {

// Brings a player saved by an older version up to date, one version after the other.
void MigrateSave(UserData& player, int subVersion);

} // namespace Dusktide
