#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// A kind of zombie that the player owns.
struct ZombieDetailData {
    int Id = 0;
    int Level = 0;
    int CurrentExp = 0;
    bool IsNew = true; // not looked at yet

    struct Cost {
        int Inspiration, Stardust;
    };
    Cost GetUpgradeCost() const;
    bool CanUpgrade() const; // the player has the experience and can pay
    int NeedExp() const;     // for the next level; 0 after the last, and for a kind that no table knows
    void AddExp(int exp);    // what the next level doesn't need is lost
};
REFLECT(ZombieDetailData, Id, Level, CurrentExp, IsNew)

} // namespace Dusktide
