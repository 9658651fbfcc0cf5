#pragma once

#include "engine/ecs/System.h"

namespace Dusktide {

// Finds out who stands in each RectArea.
class AreaSystem final : public Engine::System {
    void OnUpdate() override;
};

} // namespace Dusktide
