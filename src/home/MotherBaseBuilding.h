#pragma once

#include "engine/ui/Text.h"
#include "levels/touch/WorldTap.h"
#include "tables/player/MotherBaseBuildingDatabase.h"

namespace Dusktide {

// A building that stands. A tap opens its window, the class <BuildingType>BuildingWindow.
class MotherBaseBuilding : public WorldTap {
public:
    MotherBaseBuildingType BuildingType = MotherBaseBuildingType::Blood;
    Ref<Object> UpgradeSign; // shown when the next level can be paid
    Ref<Text> Plate;         // its name and level
    bool IsInWork = false;   // under its scaffold: it has no level yet

    virtual void RefreshUpgradeSign();
    // Raises a building by one level, shows what that opens, and saves. Paid is before.
    static void Upgrade(MotherBaseBuildingType building);

protected:
    void OnCreate() override;
    void OnEnable() override { RefreshUpgradeSign(); }
    void OnTap() override;
};
REFLECT_DERIVED(MotherBaseBuilding, WorldTap, BuildingType, UpgradeSign, Plate)

} // namespace Dusktide
