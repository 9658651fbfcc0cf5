#pragma once

#include "home/MotherBaseBuilding.h"

namespace Dusktide {

// The site of a building that is still to come. A tap shows what it costs.
class MotherBaseEmptyBuilding final : public WorldTap {
public:
    Ref<MotherBaseBuilding> Building;
    Ref<Object> NewTip;         // calls for the first tap
    Ref<Object> Board;          // before it is built
    Ref<Text> Plate;            // its name
    Ref<Object> MaterialsGroup; // on the board: what it costs
    Ref<Object> Scaffold;       // while it is built
    Ref<Object> Progress;

    void Tap() { OnTap(); } // for those who lead the player here
    void UpdateMaterialShow();
    bool TryConstruct();        // false when the player can't pay, or it stands already
    void MaterialsSupplement(); // gives the player the money that is missing

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnTap() override;

private:
    Routine OfferConstruction();
    Routine UnderConstructionCo();
    const MotherBaseBuildingConfig* Config() const;

    RoutineHandle m_Offer;
};
REFLECT_DERIVED(MotherBaseEmptyBuilding, WorldTap, Building, NewTip, Board, Plate, MaterialsGroup, Scaffold, Progress)

} // namespace Dusktide
