#pragma once

#include "engine/ecs/System.h"

namespace Dusktide {

// Lets the main thread act on what the frame's loops have reported, queue after queue in the order of their creation.
class EcsEventSystem final : public Engine::System {
    void OnUpdate() override;
};

} // namespace Dusktide
