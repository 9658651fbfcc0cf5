#pragma once

#include "engine/ecs/System.h"

namespace Dusktide {

// Shows a bar over the head of everyone who has lost half of their hit points.
class HpBarSystem final : public Engine::System {
    void OnUpdate() override;
};

} // namespace Dusktide
