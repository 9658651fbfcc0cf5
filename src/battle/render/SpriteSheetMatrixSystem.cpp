#include "battle/render/SpriteSheetMatrixSystem.h"

#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace EcsSpriteSheetRender {

void SpriteSheetMatrixSystem::OnUpdate() {
    ForEach(Without<SpriteTransform>, [](SpriteMatrix& matrix, const SpriteUv& sprite, const LocalToWorld& world) {
        matrix.Value = MatrixScale(world.Value, sprite.QuadScale);
    });
    ForEach([](SpriteMatrix& matrix, SpriteTransform& offset, const SpriteUv& sprite, const LocalToWorld& world) {
        matrix.Value =
            MatrixTranslation(MatrixScale(world.Value, sprite.QuadScale), offset.OriginalPosOffset + offset.PosOffset);
        offset.PosOffset = {};
    });
}

} // namespace EcsSpriteSheetRender

SYSTEM(EcsSpriteSheetRender::SpriteSheetMatrixSystem)
