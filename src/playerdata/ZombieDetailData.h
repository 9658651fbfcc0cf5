#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// A kind of zombie that the player owns.
struct ZombieDetailData {
    int Id = 0;
    int Level = 0;
    int CurrentExp = 0;
    bool IsNew = true; // not looked at yet
};
REFLECT(ZombieDetailData, Id, Level, CurrentExp, IsNew)

} // namespace Dusktide
