#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Step.h"

namespace Dusktide {

// Shows what a unit does: battle logic only says so in UnitData.
class SyncUnitStatusSystem final : public System {
    void OnUpdate() override;
};

void SyncUnitStatusSystem::OnUpdate() {
    // Whoever has shown something for once goes on idling.
    ForEach([](UnitData& unit, const SpriteSheetAnimatorData& animator, const SpriteIndex& frame) {
        if (unit.UnitAnimType == UnitAnimType::Idle && !frame.Play &&
            animator.AnimationIndex != static_cast<int>(UnitAnimType::Idle))
            unit.NeedPlayAnim = true;
    });
    ForEach([](Entity entity, UnitData& unit, const SpeedData& speed) {
        if (!unit.NeedPlayAnim) return;
        unit.NeedPlayAnim = false;
        const float playSpeed = unit.UnitAnimType == UnitAnimType::Move && speed.Value() >= 1 ? speed.Value() : 1;
        SpriteSheetAnimationSystem::PlayAnimRequests.TryAdd(entity, {static_cast<int>(unit.UnitAnimType), playSpeed});
    });
    // Feet that keep step with the ground don't slide on it.
    ForEach([](SpriteSheetAnimationData& animation, const UnitData& unit, const SpeedData& speed) {
        if (unit.UnitAnimType == UnitAnimType::Move) animation.Speed = speed.Value();
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::SyncUnitStatusSystem)
