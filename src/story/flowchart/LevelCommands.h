#pragma once

#include "engine/core/Math.h"
#include "story/flowchart/Command.h"

namespace Dusktide {

// Goes on in another level. The clock and the figures of this one go on there too.
struct LoadLevel final : Command {
    int LevelId = 0;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(LoadLevel, Command, LevelId)

struct CreateMissile final : Command { // and wait until it has fallen
    std::string Missile = "Effect/Missile.prefab";
    Float3 StartPoint, AttackPoint;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(CreateMissile, Command, Missile, StartPoint, AttackPoint)

struct AddPassenger final : Command { // to a car
    std::string Vehicle;              // an EntityVariable
    int UnitId = 0, Count = 1;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(AddPassenger, Command, Vehicle, UnitId, Count)

struct PlayLevelSceneUnlockAnimator final : Command { // more of the land can be seen on the map
    std::string AnimationName;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(PlayLevelSceneUnlockAnimator, Command, AnimationName)

} // namespace Dusktide
