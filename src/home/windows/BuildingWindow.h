#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "tables/player/MotherBaseBuildingDatabase.h"
#include "ui/Windows.h"

namespace Dusktide {

// What a building is, what its next level brings and costs, and the upgrades that it has opened. docs/home.md tells how
// to make one.
class BuildingWindow : public Windows {
public:
    // The window of the class <building>BuildingWindow.
    static AssetHandle Open(MotherBaseBuildingType building);
    static void Close(MotherBaseBuildingType building);

protected:
    void OnInit() override;
    void OnShow(const std::any& userData) override; // the building's type
    void OnHide(const std::any& userData) override;
    void OnUpdate() override;
    virtual void Refresh(); // whenever the building or what the player has may have changed

private:
    int Level() const;
    void ShowNextLevel(const MotherBaseBuildingConfig& config, int level);
    void ShowPrice(const MotherBaseBuildingUpgradeConfig& next);
    void RefreshUpgradeItem(const MotherBaseBuildingConfig& config, int level);
    void LevelUp();

    MotherBaseBuildingType m_Building{};
};
REFLECT_DERIVED(BuildingWindow, Windows)

// Nothing but the building.
class BloodBuildingWindow final : public BuildingWindow {};
REFLECT_DERIVED(BloodBuildingWindow, BuildingWindow)
class BrainBuildingWindow final : public BuildingWindow {};
REFLECT_DERIVED(BrainBuildingWindow, BuildingWindow)
class EnergyBuildingWindow final : public BuildingWindow {};
REFLECT_DERIVED(EnergyBuildingWindow, BuildingWindow)

} // namespace Dusktide
