#pragma once

#include "engine/scene/Component.h"
#include "tables/player/MotherBaseBuildingDatabase.h"

namespace Dusktide {

using namespace Engine;

class MotherBaseEmptyBuilding;
struct MotherBaseFreePersonData;

// An area of the home base: what is there before it belongs to the player, and after.
class AreaSwitch final : public Component {
public:
    MotherBaseAreaSwitchType Area = MotherBaseAreaSwitchType::LeaderBuilding;
    std::vector<Ref<Object>> Disable, Enable;

    void SetAreaEnable(bool enable) const;
};
REFLECT_DERIVED(AreaSwitch, Component, Area, Disable, Enable)

// The home base while the player is there. Its scene is brought in line with what is saved.
class MotherBaseController final : public Component {
public:
    Ref<Object> Prefab, FreePersonParent; // a person, and where people walk

    static MotherBaseController* Current() { return s_Current.Get(); } // nothing anywhere else

    void RefreshMotherBase();
    void RefreshMaterialShow(); // what sites cost, after the player has won or spent something
    void RefreshUpgradeSigns();
    MotherBaseEmptyBuilding* FindSite(MotherBaseBuildingType building) const; // nothing once it is built

    void AddFreePerson(MotherBaseFreePersonData& person); // who lives here from now on

protected:
    void OnCreate() override { s_Current = this; }
    void OnStart() override;

private:
    Routine OfferGifts();

    static inline Ref<MotherBaseController> s_Current;
};
REFLECT_DERIVED(MotherBaseController, Component, Prefab, FreePersonParent)

} // namespace Dusktide
