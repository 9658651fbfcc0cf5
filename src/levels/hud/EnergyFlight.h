#pragma once

#include "engine/scene/Object.h"

namespace Dusktide {

using namespace Engine;

// Bolts jump from where energy was earned into its counter. It only shows what the player has already got.
void ShowEnergyFlight(Float3 from);

} // namespace Dusktide
