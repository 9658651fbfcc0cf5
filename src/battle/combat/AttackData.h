#pragma once

#include "engine/ecs/Entity.h"
#include "tables/Value.h"

namespace Dusktide {

struct AttackData {
    int BasicAtk = 0;
    int WeaponAtk = 0;
    float CurrentAttackTime = 0; // gathered toward the next blow
    float BasicAttackInterval = 0;
    float WeaponAttackInterval = 0; // 0: the basic one counts
    FixValue AttackIntervalFixValue;
    float BasicAttackDistance = 0;
    float WeaponAttackDistance = 0;
    float AttackRepulseForce = 0;
    float LeechLife = 0;
    Engine::Entity LastTarget;

    int Atk() const { return BasicAtk + WeaponAtk; }
    float AttackDistance() const { return WeaponAttackDistance != 0 ? WeaponAttackDistance : BasicAttackDistance; }
    // Slowed below a tenth, a unit would never strike again, or in every frame.
    float AttackInterval() const {
        const float interval = WeaponAttackInterval != 0 ? WeaponAttackInterval : BasicAttackInterval;
        const float divisor = AttackIntervalFixValue.Ratio + 1;
        return AttackIntervalFixValue.Constant + interval / (divisor > 0.1f ? divisor : 0.1f);
    }
    // The first blow at a new target falls almost at once.
    void SetWantToAttack(Engine::Entity target) {
        if (target != LastTarget) CurrentAttackTime = AttackInterval() - 0.01f;
    }
};

} // namespace Dusktide
