/*
 * Switches one window between the page of the building and that of research. ShowResearch is the
 * way to either: the window opens on the building, coming back refreshes that page, and research
 * gets its data anew each time it is shown.
 */
#include "home/windows/UpgradeZombieBuildingWindow.h"

#include "playerdata/UserData.h"

namespace Dusktide {

void UpgradeZombieBuildingWindow::OnInit() {
    BuildingWindow::OnInit();
    Owner().Find("ExitButton")->SetSiblingIndex(static_cast<int>(Owner().Children().size())); // of both
    ResearchCenterBtn->Clicked.Add(this, [this] { ShowResearch(true); });
    BackBtn->Clicked.Add(this, [this] { ShowResearch(false); });
    Research->GetMoreBtn->Clicked.Add(this, [this] {
        Hide();
        BuildingWindow::Open(MotherBaseBuildingType::DrawIdea);
    });
}

void UpgradeZombieBuildingWindow::OnShow(const std::any& userData) {
    BuildingWindow::OnShow(userData);
    ShowResearch(false);
}

void UpgradeZombieBuildingWindow::Refresh() {
    BuildingWindow::Refresh();
    const bool canResearch = UserData::Instance().IsBuildingConstructionComplete(MotherBaseBuildingType::DrawIdea);
    ResearchCenterBtn->Owner().SetActive(canResearch);
    // Distances from the top edge. With the research button shown the list begins 160 lower, at
    // 1040 instead of 880, and makes room for it; its other offsets stay.
    constexpr float belowButton = 1040, belowInfo = 880;
    RectTransform& list = *Owner().Find("Items")->Rectangle;
    list.SetOffsets(list.OffsetMin(), {list.OffsetMax().X, canResearch ? -belowButton : -belowInfo});
    ResearchTip->SetActive(std::ranges::any_of(EnumValues<DrawIdeaPerson>(), &UpgradeResearchCenterLogic::CanBegin));
}

void UpgradeZombieBuildingWindow::ShowResearch(bool isShown) {
    Research->Owner().SetActive(isShown);
    Owner().Find("BuildingInfo")->SetActive(!isShown);
    if (!isShown) return Refresh();
    // Hidden by hand only on the way to research; the way back leaves it to Refresh.
    Owner().Find("Upgrade")->SetActive(false);
    Research->UpdateResearchData();
}

} // namespace Dusktide
