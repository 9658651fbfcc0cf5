#pragma once

#include "engine/core/Math.h"
#include "playerdata/Currency.h"

namespace Dusktide {

using namespace Engine;

// Currency that lies on the battlefield and flies to its counter.
namespace CurrencyDrop {

void Drop(CurrencyType type, int64_t count, Float3 at);

} // namespace CurrencyDrop
} // namespace Dusktide
