#pragma once

#include "engine/ecs/System.h"

namespace EcsSpriteSheetRender {

// Moves pictures by the transform frames of their animations. It comes before the transforms, which take that in.
class SpriteTransformSystem final : public Engine::System {
    void OnUpdate() override;
};

} // namespace EcsSpriteSheetRender
