#pragma once

#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// Tells where its object stands on the walkable grid, or puts it there.
class DebugIndicator final : public Component {
public:
    void PrintPos() const; // to the log
    void SetPos(Int2 cell);
};
REFLECT_DERIVED(DebugIndicator, Component)

} // namespace Dusktide
