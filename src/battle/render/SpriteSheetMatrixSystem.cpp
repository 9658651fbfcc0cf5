#include "battle/render/SpriteSheetMatrixSystem.h"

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
}

} // namespace EcsSpriteSheetRender

SYSTEM(EcsSpriteSheetRender::SpriteSheetMatrixSystem)
