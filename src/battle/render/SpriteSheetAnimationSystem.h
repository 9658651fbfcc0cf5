#pragma once

#include "battle/render/SpriteData.h"
#include "engine/ecs/ParallelMap.h"
#include "engine/ecs/System.h"

namespace EcsSpriteSheetRender {

class SpriteSheetAnimationSystem final : public System {
public:
    // Who is to switch to another animation. The first request of a frame counts.
    static inline ParallelMap<Entity, PlayAnim> PlayAnimRequests;

private:
    void OnUpdate() override { PlayAnimRequests.Clear(); }
};

} // namespace EcsSpriteSheetRender
