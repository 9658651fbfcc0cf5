/*
 * Checks in each update whether a living member of the squad should change weapons, and orders it
 * with a SwitchWeapon. The gun gives way when a target is close during reloading, and comes back
 * once there is no AttackAction.
 */
#include "battle/units/AntiZombieSquad.h"

#include "battle/ai/Action.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

struct AntiZombieSquadLogicVariable : UnitLogicVariable<AntiZombieSquad> {};
REFLECT_DERIVED(AntiZombieSquadLogicVariable, UnitLogicVariableBase, Value)

namespace {

bool WantsToSwitch(const LinkWeaponData& link, const AttackAction* action) {
    const WeaponData* inHand = TryGet<WeaponData>(link.WeaponEntity);
    const WeaponData* onBack = TryGet<WeaponData>(link.SecondaryWeaponEntity);
    if (!inHand || !onBack) return false;
    // The blade stays in hand for the whole AttackAction, even if the target steps back, or he
    // would swap to and fro.
    if (inHand->Type != WeaponType::Gun) return onBack->Type == WeaponType::Gun && !action;

    constexpr float tooClose = 1.5f;
    const GunData* gun = TryGet<GunData>(link.WeaponEntity);
    // Height doesn't count: a target 1 across and 1 up is about 1.41 away, and that is close
    // enough.
    return gun && gun->Reloading && action && action->AttackStatus != AttackStatus::None &&
           Length(action->RelativePosition.Xy()) < tooClose;
}

} // namespace

class AntiZombieSquadSystem final : public System {
    void OnUpdate() override {
        if (TimeSystem::DeltaTime() <= 0) return;
        ForEach(With<AntiZombieSquad>, Without<DestroyTag, Dead>,
                [](Entity entity, const LinkWeaponData& link, const AttackAction* action) {
                    if (WantsToSwitch(link, action)) Commands().Add(entity, SwitchWeapon{});
                });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::AntiZombieSquadSystem)
