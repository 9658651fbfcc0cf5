#pragma once

#include "engine/ecs/System.h"

namespace Dusktide {

// Takes away what is marked with DestroyTag or whose time is up. It is gone with the next frame, so everyone sees the
// mark for one whole frame.
class DestroySystem final : public Engine::System {
    void OnUpdate() override;
    void PlayEffects();
    void LeaveRemains();
};

} // namespace Dusktide
