/*
 * Refills the buffer beside a RectArea with whoever the maps of QuadrantSystem hold inside its
 * box, as they were last filled.
 */
#include "battle/map/QuadrantSystem.h"
#include "battle/map/RectArea.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {

// Finds out who stands in each RectArea.
class AreaSystem final : public System {
    void OnUpdate() override;
};

void AreaSystem::OnUpdate() {
    ForEach([](Buffer<ResultEntityBuffer>& inside, const RectArea& area, const LocalToWorld& world) {
        inside.Clear();
        // Size {4, 2} at {10, 5} gives the box from {8, 4} to {12, 6}.
        const Float2 center = world.Value.Position().Xy(), half = area.Size / 2;
        QuadrantSystem::ForEachIn(center - half, center + half,
                                  [&](const QuadrantData& near) { inside.Add({near.Entity}); });
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::AreaSystem)
