/*
 * Builds the matrices of sprites from their LocalToWorld, the size of the quad and the offsets of
 * this frame. With Ahead above 0, carried things first take over the last way of their carrier,
 * then everything is set back along its own. Emerging stretches the finished matrix, so it comes
 * last.
 */
#include "battle/render/SpriteSheetMatrixSystem.h"

#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "engine/scene/Ease.h"

#include <utility>

namespace EcsSpriteSheetRender {
namespace {

void Place(SpriteMatrix& matrix, const SpriteUv& sprite, const Float4x4& m, float ahead, Float3 offset = {}) {
    const Float3 s = sprite.QuadScale;
    matrix.Value = {m.C0 * s.X, m.C1 * s.Y, m.C2 * s.Z,
                    m.C3 + m.C0 * sprite.Shift + Float4{offset.X, offset.Y, offset.Z}};
    // Kept up to date even when ahead is 0, so that the next way is measured from the latest
    // place.
    const Float4 before = std::exchange(matrix.Before, m.C3);
    if (ahead == 0) return;
    const Float4 way = m.C3 - before;
    const bool hasWalked = LengthSq(way) < 1; // nobody goes as far as a unit in a step: he is new, or placed anew
    // From X 2 to 2.4 with an ahead of 0.25 he is drawn at 2.3.
    if (hasWalked) matrix.Value.C3 = matrix.Value.C3 - way * ahead;
}

} // namespace

void SpriteSheetMatrixSystem::OnUpdate() {
    const float ahead = Ahead;
    if (ahead > 0) FollowCarriers();
    ForEach(Without<SpriteTransform>, [=](SpriteMatrix& matrix, const SpriteUv& sprite, const LocalToWorld& world) {
        Place(matrix, sprite, world.Value, ahead);
    });
    ForEach([=](SpriteMatrix& matrix, SpriteTransform& offset, const SpriteUv& sprite, const LocalToWorld& world) {
        Place(matrix, sprite, world.Value, ahead, offset.OriginalPosOffset + offset.PosOffset);
        // The offset is a sum for one frame; left standing, it would pile up.
        offset.PosOffset = {};
    });
    const float dt = World().DeltaTime(); // also while a comic waits to begin
    ForEach([dt](Entity unit, SpriteMatrix& matrix, Emerging& rise) {
        constexpr float seconds = 0.34f;
        rise.Seconds += dt;
        if (rise.Seconds >= seconds) return Commands().Remove<Emerging>(unit);
        // OutBack overshoots, so the picture is a little too tall for a moment before it settles.
        matrix.Value.C1 = matrix.Value.C1 * EaseValue(Ease::OutBack, rise.Seconds / seconds);
    });
}

// What somebody holds goes his way, or it would leave his hand whenever he turns or strikes.
void SpriteSheetMatrixSystem::FollowCarriers() {
    ForEach([](SpriteMatrix& matrix, const LocalToWorld& world, const Parent& parent) {
        Entity carrier = parent.Value;
        while (const Parent* next = TryGet<Parent>(carrier)) carrier = next->Value;
        const auto* itsMatrix = TryGet<SpriteMatrix>(carrier);
        const auto* itsWorld = TryGet<LocalToWorld>(carrier);
        // If the carrier went from X 5 to 5.3 and the thing is now at 5.8, its Before becomes 5.5:
        // the same 0.3. This must precede Place, which overwrites the carrier's Before.
        if (itsMatrix && itsWorld) matrix.Before = world.Value.C3 - (itsWorld->Value.C3 - itsMatrix->Before);
    });
}

} // namespace EcsSpriteSheetRender

SYSTEM(EcsSpriteSheetRender::SpriteSheetMatrixSystem)
