#pragma once

#include "engine/ecs/System.h"
#include "tables/sprites/SpriteData.h"

namespace EcsSpriteSheetRender {

// Whoever has just been summoned grows out of the ground.
struct Emerging {
    using Rare = void;
    float Seconds = 0;
};

// Places every picture: where its entity stands, as large as its sprite, moved by whatever has shaken it this frame.
class SpriteSheetMatrixSystem final : public System {
public:
    static constexpr Float4x4 Place(const Float4x4& m, const SpriteUv& sprite) {
        const Float3 s = sprite.QuadScale;
        return {m.C0 * s.X, m.C1 * s.Y, m.C2 * s.Z, m.C3 + m.C0 * sprite.Shift};
    }
    static constexpr Float4x4 MatrixTranslation(const Float4x4& m, Float3 t) {
        return {m.C0, m.C1, m.C2, m.C3 + Float4{t.X, t.Y, t.Z, 0}};
    }

private:
    void OnUpdate() override;
};

} // namespace EcsSpriteSheetRender
