/*
 * Gives each fallen Assaulter a chance in every update to let go of a grenade where he lies, once
 * at most.
 */
#include "battle/combat/DamageSystem.h"
#include "battle/combat/Dead.h"
#include "battle/units/UnitLogic.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// May let go of a live grenade once he has fallen.
struct Assaulter {
    using Rare = void;
    float GrenadeProbability = 0; // in each frame that he lies there

    bool TriggerGrenade = false; // he has
};
REFLECT(Assaulter, GrenadeProbability)

struct AssaulterLogicVariable : UnitLogicVariable<Assaulter> {};
REFLECT_DERIVED(AssaulterLogicVariable, UnitLogicVariableBase, Value)

class AssaulterUnitSystem final : public System {
    void OnUpdate() override {
        const float frames = DamageSystem::Frames();
        if (frames <= 0) return;
        ForEach(With<Dead>, [frames](Entity entity, Assaulter& assaulter, const TeamId& team, const Translation& at,
                                     Random& random) {
            // The chance that nothing happens in all these frames: with 0.1 and 2 frames it is 0.9
            // * 0.9 = 0.81. So the odds don't depend on how the time is cut into updates.
            const float keeps = std::pow(1 - assaulter.GrenadeProbability, frames);
            if (assaulter.TriggerGrenade || random.Float() < keeps) return;
            // From now on the test above turns him away.
            assaulter.TriggerGrenade = true;
            ThrowGrenade(entity, team, at.Value, at.Value);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::AssaulterUnitSystem)
