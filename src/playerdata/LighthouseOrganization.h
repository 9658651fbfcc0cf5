#pragma once

#include "tables/Value.h"

namespace Dusktide {

// The survivors' side. Its power grows with every battle that the player wins.
struct LighthouseOrganization {
    bool Active = false;
    Value Power{200}; // of a full bar

    LighthouseOrganization() { Power.CurrentValue = 0; }
};
REFLECT(LighthouseOrganization, Active, Power)

} // namespace Dusktide
