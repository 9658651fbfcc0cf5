#include "battle/render/SpriteSheetMatrixSystem.h"

#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "engine/scene/Ease.h"

namespace EcsSpriteSheetRender {

void SpriteSheetMatrixSystem::OnUpdate() {
    ForEach(Without<SpriteTransform>, [](SpriteMatrix& matrix, const SpriteUv& sprite, const LocalToWorld& world) {
        matrix.Value = Place(world.Value, sprite);
    });
    ForEach([](SpriteMatrix& matrix, SpriteTransform& offset, const SpriteUv& sprite, const LocalToWorld& world) {
        matrix.Value = MatrixTranslation(Place(world.Value, sprite), offset.OriginalPosOffset + offset.PosOffset);
        offset.PosOffset = {};
    });
    const float dt = World().DeltaTime(); // also while a comic waits to begin
    ForEach([dt](Entity unit, SpriteMatrix& matrix, Emerging& rise) {
        constexpr float seconds = 0.34f;
        rise.Seconds += dt;
        if (rise.Seconds >= seconds) return Commands().Remove<Emerging>(unit);
        matrix.Value.C1 = matrix.Value.C1 * EaseValue(Ease::OutBack, rise.Seconds / seconds);
    });
}

} // namespace EcsSpriteSheetRender

SYSTEM(EcsSpriteSheetRender::SpriteSheetMatrixSystem)
