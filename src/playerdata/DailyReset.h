#pragma once

#include "engine/core/DateTime.h"

#include <map>

namespace Dusktide {

// What counts from one real day to the next.
struct DailyReset {
    Engine::DateTime LastResetTime;
    std::map<std::string, int> Count;
};
REFLECT(DailyReset, LastResetTime, Count)

} // namespace Dusktide
