/*
 * Looks up translation, rotation and scale of the current transform frame and mirrors them for
 * whoever looks right. The translation joins the other offsets of the frame, while rotation and
 * scale replace the old values.
 */
#include "battle/render/ReadOnlySpriteData.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace EcsSpriteSheetRender {

// Moves pictures by the transform frames of their animations. It comes before the transforms, which take that in.
class SpriteTransformSystem final : public System {
    void OnUpdate() override;
};

void SpriteTransformSystem::OnUpdate() {
    const auto& translations = Dusktide::ReadOnlySpriteData::TranslationArray;
    const auto& rotations = Dusktide::ReadOnlySpriteData::RotationArray;
    const auto& scales = Dusktide::ReadOnlySpriteData::ScaleArray;
    ForEach(Without<DisableAnimation>,
            [&](SpriteTransform& sprite, Rotation& rotation, Scale& scale, const TransformIndex& index) {
                Float3 moved = translations.TryGetValue(index.Key, index.Value);
                Float3 turned = rotations.TryGetValue(index.Key, index.Value);
                Float3 scaled = scales.TryGetValue(index.Key, index.Value);
                // The sign of the scale is the memory of the direction: at -1, a frame with 1.2
                // gives -1.2, which still means right in the next update.
                if (scale.Value.X <= 0) { // it looks right
                    moved.X = -moved.X;
                    turned.Z = -turned.Z;
                    scaled.X = -scaled.X;
                }
                // Added, since others may have moved the picture already; SpriteSheetMatrixSystem
                // uses the sum and clears it.
                sprite.PosOffset += moved;
                rotation.Value = Quaternion::Euler(turned);
                scale.Value = scaled;
            });
}

} // namespace EcsSpriteSheetRender

SYSTEM(EcsSpriteSheetRender::SpriteTransformSystem)
