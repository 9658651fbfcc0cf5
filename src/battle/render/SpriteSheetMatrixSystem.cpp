#include "battle/render/SpriteSheetMatrixSystem.h"

#include "engine/core/Time.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace EcsSpriteSheetRender {

void SpriteSheetMatrixSystem::OnUpdate() {
    ForEach(Without<SpriteTransform>, [](SpriteMatrix& matrix, const SpriteUv& sprite, const LocalToWorld& world) {
        matrix.Value = Place(world.Value, sprite);
    });
    ForEach([](SpriteMatrix& matrix, SpriteTransform& offset, const SpriteUv& sprite, const LocalToWorld& world) {
        matrix.Value = MatrixTranslation(Place(world.Value, sprite), offset.OriginalPosOffset + offset.PosOffset);
        offset.PosOffset = {};
    });
    const float dt = Time::RealDelta(); // also while a comic waits to begin
    ForEach([dt](Entity unit, SpriteMatrix& matrix, Emerging& rise) {
        rise.Seconds += dt;
        constexpr float up = 0.22f, settled = 0.34f, tallest = 1.15f;
        const float t = rise.Seconds;
        const float height =
            t < up ? tallest * t / up : tallest - (tallest - 1) * std::min(1.0f, (t - up) / (settled - up));
        matrix.Value.C1 = matrix.Value.C1 * height;
        if (t >= settled) Commands().Remove<Emerging>(unit);
    });
}

} // namespace EcsSpriteSheetRender

SYSTEM(EcsSpriteSheetRender::SpriteSheetMatrixSystem)
