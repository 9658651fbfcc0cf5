#pragma once

#include "engine/ecs/ParallelMap.h"
#include "engine/ecs/System.h"
#include "tables/sprites/SpriteData.h"

namespace EcsSpriteSheetRender {

struct SpriteSheetAnimator;

// Runs the animations of everything that moves by itself.
class SpriteSheetAnimationSystem final : public System {
public:
    // Who is to switch to another animation, or to start the running one afresh. The first request of a frame counts.
    static inline ParallelMap<Entity, PlayAnim> PlayAnimRequests;

    // Gives an entity its pictures; without an animator it stays as it is.
    static void AddSpriteSheetAnimatorComponent(Engine::World& world, Entity entity,
                                                const SpriteSheetAnimator* animator);

private:
    void OnUpdate() override;
    void Switch(Entity entity, PlayAnim request);

    std::vector<int> m_Faulty; // animators that were asked for what they lack
};

} // namespace EcsSpriteSheetRender
