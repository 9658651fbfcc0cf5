#include "battle/map/AreaSystem.h"

#include "battle/map/QuadrantSystem.h"
#include "battle/map/RectArea.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {

void AreaSystem::OnUpdate() {
    ForEach([](Buffer<ResultEntityBuffer>& inside, const RectArea& area, const LocalToWorld& world) {
        inside.Clear();
        const Float2 center = world.Value.Position().Xy(), half = area.Size / 2;
        const Float2 min = center - half, max = center + half;
        for (int x = FloorToInt(min.X); x <= FloorToInt(max.X); ++x)
            for (int y = FloorToInt(min.Y); y <= FloorToInt(max.Y); ++y)
                for (const QuadrantData& near :
                     QuadrantSystem::EntityNativeMultiHashMap[x + y * QuadrantSystem::StandardYMultiplier]) {
                    const Float2 way = near.Pos.Xy() - center;
                    if (std::abs(way.X) < half.X && std::abs(way.Y) < half.Y) inside.Add({near.Entity});
                }
    });
}

} // namespace Dusktide
