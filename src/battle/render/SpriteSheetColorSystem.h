#pragma once

#include "engine/ecs/System.h"

namespace EcsSpriteSheetRender {

// Lets the white flash of a hit fade.
class SpriteSheetColorSystem final : public Engine::System {
    void OnUpdate() override;
};

} // namespace EcsSpriteSheetRender
