#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// How a level is played.
enum class Difficulty { Normal, Hard, Challenge };
ENUM_NAMES(Difficulty, Normal, Hard, Challenge)

} // namespace Dusktide
