#pragma once

#include "engine/core/DateTime.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

// Whatever can stand among the player's latest successes. Its words and picture come from its table, which may have
// forgotten it: then they are empty.
struct IMemorial {
    Engine::DateTime CompleteDateTime;
    virtual ~IMemorial() = default;
    virtual std::string GetIcon() const = 0; // a picture's name
    virtual std::string GetName() const = 0;
    virtual bool IsNews() const = 0; // to be claimed or looked at

protected:
    IMemorial() = default; // only its kinds exist
};
REFLECT(IMemorial, CompleteDateTime)

} // namespace Dusktide
