#pragma once

#include "levels/scene/DeployUnitArea.h"

namespace Dusktide {

// One unit in its place.
class DeployUnit final : public Deploy {
public:
    int TeamId = Constant::HumanTeamId;
    int UnitId = 0;
    int WeaponId = -1; // besides what it has anyway
    Dusktide::UnitLogicType UnitLogicType = Dusktide::UnitLogicType::None;
    Ref<Dusktide::CustomBehavior> CustomBehavior; // the script that it joins
    std::vector<DestroyRewardData> DestroyRewardDataList;
    std::vector<DestroyRewardItem> DestroyRewardItemList;
    bool IgnorePathFinding = false; // it may stand where nobody can walk

private:
    void Convert(Entity entity, World& world, const Conversion& conversion) override;
};
REFLECT_DERIVED(DeployUnit, Component, TeamId, UnitId, WeaponId, UnitLogicType, CustomBehavior, DestroyRewardDataList,
                DestroyRewardItemList, IgnorePathFinding)

// A car that drives, with its passengers.
class DeployVehicle final : public Deploy, public UnitDeployController {
public:
    std::string AssetGuid;
    Float3 Direction;
    float Speed = 6;
    std::vector<Float3> ExitPoints;               // from the vehicle
    Ref<Dusktide::CustomBehavior> CustomBehavior; // the way it drives; else straight on
    int TeamId = Constant::StaticTeamId;
    float Bounds = 1;

private:
    void Convert(Entity entity, World& world, const Conversion& conversion) override;
};
REFLECT_DERIVED(DeployVehicle, Component, AssetGuid, Direction, Speed, ExitPoints, CustomBehavior, TeamId, Bounds,
                UnitDeployConfigs, WeaponLibrary)

} // namespace Dusktide
