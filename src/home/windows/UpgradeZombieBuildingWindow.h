#pragma once

#include "home/research/UpgradeResearchCenterLogic.h"
#include "home/windows/BuildingWindow.h"

namespace Dusktide {

// The academy, and behind it the research centre as soon as there is a machine for ideas.
class UpgradeZombieBuildingWindow final : public BuildingWindow {
public:
    Ref<Button> ResearchCenterBtn, BackBtn;
    Ref<Object> ResearchTip; // something can be begun
    Ref<UpgradeResearchCenterLogic> Research;

protected:
    void OnInit() override;
    void OnShow(const std::any& userData) override;
    void Refresh() override;

private:
    void ShowResearch(bool isShown);
};
REFLECT_DERIVED(UpgradeZombieBuildingWindow, BuildingWindow, ResearchCenterBtn, BackBtn, ResearchTip, Research)

} // namespace Dusktide
