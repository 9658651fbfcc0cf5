#pragma once

#include "story/flowchart/Command.h"
#include "tables/player/MotherBaseBuildingDatabase.h"

// What guides show of the home base.

namespace Dusktide {

// What the site of an area would cost, as if it had been tapped; or no dialog at all any more.
struct ControlMotherBaseMaterialShow final : Command {
    MotherBaseAreaSwitchType BuildingType = MotherBaseAreaSwitchType::LeaderBuilding;
    bool IsShow = true;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(ControlMotherBaseMaterialShow, Command, BuildingType, IsShow)

struct ControlMotherBaseShow final : Command { // a building's window
    MotherBaseBuildingType BuildingType{};
    bool IsShow = true;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(ControlMotherBaseShow, Command, BuildingType, IsShow)

} // namespace Dusktide
