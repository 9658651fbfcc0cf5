#pragma once

namespace Dusktide {

struct UnitDataConfig;

// A zombie that isn't in the chosen team, one that the player hasn't looked at yet before all others. Nothing when
// everybody is in it.
const UnitDataConfig* FirstInReserve();

} // namespace Dusktide
