/*
 * Speeds a unit up and changes its walk to a gallop while its attack target is within
 * TriggerDistance. All of it is worked out anew each frame from the current AttackAction.
 */
#include "battle/combat/Dead.h"
#include "battle/units/UnitLogic.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Runs the last stretch to its prey.
struct TrackerData {
    using Rare = void;
    float TriggerDistance = 0;
    float SpeedScale = 1;

    bool Enable = false; // it runs
};
REFLECT(TrackerData, TriggerDistance, SpeedScale)

struct TrackerLogicVariable : UnitLogicVariable<TrackerData> {};
REFLECT_DERIVED(TrackerLogicVariable, UnitLogicVariableBase, Value)

class TrackerSystem final : public System {
    void OnUpdate() override {
        ForEach(Without<Dead>, [](UnitData& unit, SpeedData& speed, TrackerData& tracker, const Translation& at,
                                  const AttackAction* action) {
            const Translation* target = action ? TryGet<Translation>(action->Target) : nullptr;
            tracker.Enable = target && Distance(target->Value.Xy(), at.Value.Xy()) <= tracker.TriggerDistance;
            // Without any AttackAction the code goes on and restores the normal speed; only an
            // action whose target has no place keeps the old one.
            if (action && !target) return; // it runs on until it knows better
            speed.BasicValue.CurrentValue = speed.BasicValue.OriginalValue * (tracker.Enable ? tracker.SpeedScale : 1);
            // Enable implies a target, and so an action, which makes this access valid.
            const bool gallops = tracker.Enable && action->AttackStatus == AttackStatus::MoveToTarget;
            const UnitAnimType walk = UnitAnimType::Move, gallop = UnitAnimType::CustomSkill0;
            // Only walk and gallop replace each other; an attack animation is left alone.
            if (unit.UnitAnimType == (gallops ? walk : gallop)) unit.SwitchAnim(gallops ? gallop : walk);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::TrackerSystem)
