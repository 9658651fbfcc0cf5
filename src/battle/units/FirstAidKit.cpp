#include "battle/buffs/Buffs.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Bandages itself when it is badly hurt.
struct FirstAidKit {
    using Rare = void;
    int Count = 0;
    float UseThreshold = 0;   // the part of its hit points below which it takes one
    float NextCanUseTime = 0; // seconds; they don't pass while anything heals it
};
REFLECT(FirstAidKit, Count, UseThreshold, NextCanUseTime)

struct FirstAidKitLogicVariable : UnitLogicVariable<FirstAidKit> {};
REFLECT_DERIVED(FirstAidKitLogicVariable, UnitLogicVariableBase, Value)

class FirstAidKitLogicSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        ForEach(Without<Heal>, [dt](Entity entity, FirstAidKit& kit, const HPData& hp) {
            constexpr float healed = 0.3f, seconds = 1;
            kit.NextCanUseTime -= dt;
            const float most = hp.Hp.OriginalValue;
            if (kit.NextCanUseTime > 0 || kit.Count <= 0 || hp.Hp.CurrentValue >= kit.UseThreshold * most) return;
            Commands().Add(entity, Heal{entity, seconds, healed * most});
            kit.NextCanUseTime = seconds;
            --kit.Count;
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::FirstAidKitLogicSystem)
