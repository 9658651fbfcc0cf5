/*
 * Finds the bodies around each black hole, lists them in the hole's result buffer and appends to
 * each a force toward the centre. The list is made anew in each frame. The forces are left to
 * ForceSystem, so they are only handed out while that system is enabled, whereas the list is
 * filled either way.
 */
#include "battle/combat/AttackData.h"
#include "battle/combat/ForceSystem.h"
#include "battle/combat/Forces.h"
#include "battle/hazards/BlackHole.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {

class BlackHoleSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        // After a battle nobody would use the pulls up, and the next one would begin with all of them.
        const ForceSystem* forces = World().FindSystem<ForceSystem>();
        const bool pulls = forces && forces->Enabled;

        ForEach(With<AttackData>,
                [=](Buffer<BlackHoleDragResultEntity>& pulled, const BlackHole& hole, const Translation& at) {
                    pulled.Clear();
                    const float widest = std::ceil(hole.Radius);
                    QuadrantSystem::VisitNear(at.Value, hole.Radius, [&](const QuadrantData& near) {
                        const Translation* body = TryGet<Translation>(near.Entity);
                        // Only bodies that have a place and a ForceBuffer are listed or pulled.
                        if (near.Entity == hole.Creator || !body || !Has<Buffer<ForceBuffer>>(near.Entity)) return;
                        pulled.Add({near.Entity});
                        // The share grows with the distance: a Radius of 2.5 is rounded up to 3,
                        // so a body 1.5 away gets half the force and one at the centre none.
                        const float part = Distance(near.Pos.Xy(), at.Value.Xy()) / widest;
                        if (pulls)
                            Commands().Append(near.Entity, ForceBuffer{dt * part * hole.Force,
                                                                       NormalizeSafe(at.Value - body->Value)});
                    });
                });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::BlackHoleSystem)
