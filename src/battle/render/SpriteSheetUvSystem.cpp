/*
 * Copies the picture for a changed SpriteIndex, found by its key and frame number, into the
 * entity's SpriteUv, and leaves entities with DisableAnimation as they are.
 */
#include "battle/render/SpriteSheetUvSystem.h"

#include "battle/render/ReadOnlySpriteData.h"
#include "engine/ecs/Step.h"

namespace EcsSpriteSheetRender {

void SpriteSheetUvSystem::OnUpdate() {
    const auto& frames = Dusktide::ReadOnlySpriteData::SpriteSheetDataArray;
    ForEach(Without<DisableAnimation>, Changed<SpriteIndex>,
            [&](SpriteUv& sprite, const SpriteIndex& index) { sprite = frames.TryGetValue(index.Key, index.Value); });
}

} // namespace EcsSpriteSheetRender

SYSTEM(EcsSpriteSheetRender::SpriteSheetUvSystem)
