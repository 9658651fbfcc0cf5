#include "battle/map/AreaSystem.h"

#include "battle/map/QuadrantSystem.h"
#include "battle/map/RectArea.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {

void AreaSystem::OnUpdate() {
    ForEach([](Buffer<ResultEntityBuffer>& inside, const RectArea& area, const LocalToWorld& world) {
        inside.Clear();
        const Float2 center = world.Value.Position().Xy(), half = area.Size / 2;
        QuadrantSystem::ForEachIn(center - half, center + half,
                                  [&](const QuadrantData& near) { inside.Add({near.Entity}); });
    });
}

} // namespace Dusktide
