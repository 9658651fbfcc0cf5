#pragma once

#include "engine/core/DateTime.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

// Whatever can stand among the player's latest successes.
struct IMemorial {
    Engine::DateTime CompleteDateTime;
    virtual ~IMemorial() = default;

protected:
    IMemorial() = default; // only its kinds exist
};
REFLECT(IMemorial, CompleteDateTime)

} // namespace Dusktide
