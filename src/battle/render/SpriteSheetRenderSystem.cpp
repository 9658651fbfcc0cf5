/*
 * Gathers the sprites inside the main camera's rectangle in each update and sorts them from back
 * to front. The callback for the Sprites layer only reads that list, so drawing twice between
 * updates shows the same sprites.
 */
#include "battle/render/SpriteSheetRenderSystem.h"

#include "battle/render/CameraControl.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldLayers.h"
#include "engine/ecs/ParallelQueue.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace EcsSpriteSheetRender {

void SpriteSheetRenderSystem::OnCreate() {
    WorldLayers::Add(*this, WorldLayer::Sprites, [this](const Camera& camera) {
        if (!m_Visible.empty())
            m_Batch.Draw(m_Visible, Dusktide::ReadOnlySpriteData::AtlasTexture(), camera.ViewProjection(), Instanced);
    });
}

void SpriteSheetRenderSystem::OnUpdate() {
    // Emptied before the camera is looked for, so without one the last sprites don't stay on the
    // screen.
    m_Visible.clear();
    const Camera* camera = Camera::Main();
    if (!camera) return;
    Dusktide::CameraControl::RefreshCameraRect();
    Collect(*camera);
}

void SpriteSheetRenderSystem::Collect(const Camera& camera) {
    const Float2 middle = camera.Owner().WorldPosition().Xy();
    // Taken off and added on both sides of the middle, so these count as half the width and
    // height.
    const Float2 half{Dusktide::CameraControl::CameraRectWidth, Dusktide::CameraControl::CameraRectHeight};
    const Float2 min = middle - half, max = middle + half;
    static ParallelQueue<SpriteInstance> visible; // kept for its memory
    ForEach([=](const LocalToWorld& world, const SpriteUv& sprite, const SpriteColor& color,
                const SpriteMatrix& matrix) {
        // The whole picture counts, also one that is turned or moved away from its entity.
        const Float4x4& m = matrix.Value;
        // The origin is the middle of the lower edge: an upright picture 2 wide and 3 high reaches
        // 1 to either side, 3 up and 0 down. A leaning one adds the whole C1.X.
        const float wide = std::abs(m.C0.X) / 2 + std::abs(m.C1.X), high = std::abs(m.C1.Y), low = std::abs(m.C0.Y) / 2;
        if (m.C3.Y + high <= min.Y || m.C3.Y - low >= max.Y || m.C3.X + wide <= min.X || m.C3.X - wide >= max.X) return;
        visible.Add({m, sprite.Value, color.Value, color.WhiteProgress, world.Value.C3.Z});
    });
    m_Visible = visible.TakeAll();
    SortBackToFront(m_Visible);
}

} // namespace EcsSpriteSheetRender

SYSTEM(EcsSpriteSheetRender::SpriteSheetRenderSystem)
