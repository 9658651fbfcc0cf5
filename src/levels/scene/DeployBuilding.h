#pragma once

#include "engine/ecs/System.h"
#include "levels/scene/DeployUnitArea.h"

namespace Dusktide {

// The front of a house. It gives way to the view when its house is open.
struct BuildingFront {
    Entity Building;
};
// A house that can be broken open, with whoever hides in it. It stands in the middle of its rooms; the doors among its
// children are its own.
class DeployBuilding final : public Deploy, public UnitDeployController {
public:
    Float2 Size{3, 2};     // of the rooms
    std::string AssetGuid; // the picture of its front; may be empty
    bool IsOpen = false;

private:
    void Convert(Entity entity, World& world, const Conversion& conversion) override;
    void AddFront(World& world, Entity building) const;
    void AddDoors(World& world, Entity building, const Conversion& conversion) const;
};
REFLECT_DERIVED(DeployBuilding, Component, Size, AssetGuid, IsOpen, UnitDeployConfigs, WeaponLibrary)

} // namespace Dusktide
