#pragma once

#include "tables/Value.h"

namespace Dusktide {

// Buffer: the layers of an armoured zombie, the outermost last. Blows hurt it only when none is left.
struct ArmorData {
    using Rare = void;
    Value Hp;
    bool HasHpFull() const { return Hp.CurrentValue >= Hp.OriginalValue; }
};

struct ZombieArmorData {
    using Rare = void;
    float ArmorNumber;       // of layers
    float ArmorHpProportion; // of a layer, to the zombie's own hit points
    float WaitRestoreHpTime; // seconds without a blow until a layer mends
    float CurrentRestoreWaitTime;
    float LockHpInterval; // seconds after the loss of a layer in which nothing hurts it
    float CurrentLockHpWaitTime;
    bool IsInLockTime;
};
REFLECT(ZombieArmorData, ArmorNumber, ArmorHpProportion, WaitRestoreHpTime, CurrentRestoreWaitTime, LockHpInterval,
        CurrentLockHpWaitTime, IsInLockTime)

// its layers have been made
struct ArmorHpSetState {
    using Rare = void;
};

// A shield that a skill of the player gives for a time.
struct DefenseShield {
    float OriginalHpValue; // the unit's own hit points, which the proportions are of
    float MaxHpProportion;
    float CurrentHpProportion;
    bool IsProportionZero; // broken

    float GetShieldValue() const { return OriginalHpValue * CurrentHpProportion; }
    void ReduceShieldValue(float value) {
        if (OriginalHpValue > 0) CurrentHpProportion = (GetShieldValue() - value) / OriginalHpValue;
    }
};

} // namespace Dusktide
