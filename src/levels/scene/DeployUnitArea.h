#pragma once

#include "levels/CustomBehavior.h"
#include "levels/scene/Deploy.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {

// Units that appear together, and the weapons some of them find: a list of WeaponDatabase.
struct UnitDeployController {
    std::vector<UnitDeployConfig> UnitDeployConfigs;
    std::string WeaponLibrary;
};
REFLECT(UnitDeployController, UnitDeployConfigs, WeaponLibrary)

// The script that new units join.
struct UnitScript {
    const CustomBehavior* Behavior = nullptr;
    UnitLogicType Logic = UnitLogicType::None;
};

// Of endless waves: ceil(3^(Rank / 5) * Number + Extra) units instead of Number.
struct WaveGrowth {
    float Extra, Rank;
};

// Scatters its units over a place when the level begins.
class DeployUnitArea final : public Component, public UnitDeployController {
public:
    Float2 Size{2, 2};
    Ref<Dusktide::CustomBehavior> CustomBehavior; // the script that they join
    Dusktide::UnitLogicType UnitLogicType = Dusktide::UnitLogicType::None;

    static std::vector<Entity> Execute(Float3 center, Float2 size, const UnitDeployController& units,
                                       UnitScript script = {}, std::optional<WaveGrowth> growth = {});

protected:
    void OnStart() override;
};
REFLECT_DERIVED(DeployUnitArea, Component, Size, CustomBehavior, UnitLogicType, UnitDeployConfigs, WeaponLibrary)

// Gives a unit a weapon, and the player a chance to remember both.
void ArmUnit(Entity unit, int weaponId);

// What the unit leaves behind when it dies.
void AddRewards(World& world, Entity unit, const std::vector<DestroyRewardData>& currencies,
                const std::vector<DestroyRewardItem>& items);

} // namespace Dusktide
