#pragma once

#include "levels/scene/Deploy.h"
#include "tables/Constant.h"

namespace Dusktide {

struct StaticUnitDataConfig;

// Gives an entity the looks of a thing from the table. It can't be hurt yet.
void AddStaticUnit(World& world, Entity entity, const StaticUnitDataConfig& thing);

// A car, a crate, a wall. Targets of goals can be destroyed, everything else only stands there.
class DeployStaticUnit : public Deploy {
public:
    std::string AssetGuid; // its row in StaticUnitDatabase
    float ZOffset = 0;
    int TeamId = Constant::StaticTeamId;
    Float2 Bounds; // of the box that is hit; as wide as the picture unless said

protected:
    void Convert(Entity entity, World& world, const Conversion& conversion) override;
    virtual void HandleConvert(Entity entity, World& world, const StaticUnitDataConfig& thing);
};
REFLECT_DERIVED(DeployStaticUnit, Component, AssetGuid, ZOffset, TeamId, Bounds)

// To be broken open: the door of a house, or a barricade across the street.
class DeployDoor final : public DeployStaticUnit {
public:
    Float3 AttackPosOffSet{0, -0.6f, 0}; // from the door to where its attackers stand
    std::vector<Int2> ReleasePos;        // cells that open with it; unless said, those drawn as doors in its box

    DeployDoor() { TeamId = Constant::HumanTeamId; }
    Float3 AttackPos() const { return Owner().WorldPosition() + AttackPosOffSet; }
    void JoinBuilding(World& world, Entity door, Entity building) const;

private:
    void HandleConvert(Entity entity, World& world, const StaticUnitDataConfig& thing) override;
    std::vector<Int2> Cells() const;
    Float2 WayThrough() const;
};
REFLECT_DERIVED(DeployDoor, DeployStaticUnit, AttackPosOffSet, ReleasePos)

} // namespace Dusktide
