#pragma once

#include "engine/ecs/System.h"
#include "tables/sprites/SpriteData.h"

namespace EcsSpriteSheetRender {

// Shows the picture that an animation has come to.
class SpriteSheetUvSystem final : public System {
public:
    static constexpr Float4 NegativeUv(Float4 uv) { return {-uv.X, uv.Y, uv.Z + uv.X, uv.W}; } // mirrored

private:
    void OnUpdate() override;
};

} // namespace EcsSpriteSheetRender
