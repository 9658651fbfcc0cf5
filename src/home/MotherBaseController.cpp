/*
 * Sets up the home base from the saved data and keeps its price displays current while the player
 * is there. OnStart switches the areas, adds the people and starts the gift routine, then listens
 * to three currencies so that sites and buildings follow each change. The refresh methods search
 * the children anew each time, so no list of buildings has to be maintained.
 */
#include "home/MotherBaseController.h"

#include "framework/utility/Random.h"
#include "home/MotherBaseEmptyBuilding.h"
#include "home/offers/LimitLevelRewardAdDialog.h"
#include "home/offers/MaterialRewardAdDialog.h"
#include "home/people/MotherBaseFreePerson.h"
#include "levels/SceneComponent.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"

namespace Dusktide {

namespace Utility = KorvaneFramework::Runtime::Utility;

void AreaSwitch::SetAreaEnable(bool enable) const {
    for (const Ref<Object>& object : Enable) object->SetActive(enable);
    for (const Ref<Object>& object : Disable) object->SetActive(!enable);
}

void MotherBaseController::OnStart() {
    RefreshMotherBase();
    // Each person gets the saved entry itself, by reference, not a copy.
    for (auto& [unit, person] : UserData::Instance().MotherBaseFreePersonChatDic) AddFreePerson(person);
    Start(OfferGifts());
    // Phone, ship and films change what can be paid.
    for (const auto paid : {CurrencyType::Money, CurrencyType::BiologicalMaterial, CurrencyType::BuildingMaterial})
        UserData::Instance().GetCurrency(paid).OnValueChanged.Add(this, [this](double) {
            // Both are needed: sites show construction prices, buildings whether their next level
            // can be paid.
            RefreshMaterialShow();
            RefreshUpgradeSigns();
        });
}

void MotherBaseController::RefreshMotherBase() {
    const auto& enabled = UserData::Instance().MotherBaseAreaEnableList;
    // Areas missing from the saved list are switched off explicitly, so the result doesn't depend
    // on how the scene was left.
    for (const AreaSwitch* area : Owner().GetAllInChildren<AreaSwitch>(true))
        area->SetAreaEnable(std::ranges::count(enabled, area->Area) > 0);
}

void MotherBaseController::RefreshMaterialShow() {
    for (MotherBaseEmptyBuilding* site : Owner().GetAllInChildren<MotherBaseEmptyBuilding>())
        site->UpdateMaterialShow();
}

void MotherBaseController::RefreshUpgradeSigns() {
    for (MotherBaseBuilding* building : Owner().GetAllInChildren<MotherBaseBuilding>()) building->RefreshUpgradeSign();
}

MotherBaseEmptyBuilding* MotherBaseController::FindSite(MotherBaseBuildingType building) const {
    // The saved state is asked first because a site stays in the scene while its building goes up,
    // though it already counts as complete.
    if (UserData::Instance().IsBuildingConstructionComplete(building)) return nullptr;
    for (MotherBaseEmptyBuilding* site : Owner().GetAllInChildren<MotherBaseEmptyBuilding>())
        if (site->Building->BuildingType == building) return site;
    return nullptr;
}

void MotherBaseController::AddFreePerson(MotherBaseFreePersonData& person) {
    Object& object = Prefab->Clone(*FreePersonParent);
    object.SetActive(true);
    object.Get<MotherBaseFreePerson>()->Init(person);
}

Routine MotherBaseController::OfferGifts() {
    constexpr float pause = 30, afterOffer = 90;
    float wait = pause;
    while (true) {
        co_await Seconds(wait);
        // Reset before the check below, so the long pause applies once: after a button at 30
        // seconds the next look is at 120, and then every 30 until another is shown.
        wait = pause;
        if (!SceneComponent::AreOffersOpen()) continue;
        // The level gift is tried only when the draw is 0. If it shows no button, the material
        // gift gets its chance in the same round.
        const bool isLevel = Utility::Random::GetRandom(7) == 0 && LimitLevelRewardAdDialog::ShowButton(Owner());
        if (isLevel || MaterialRewardAdDialog::ShowButton(Owner())) wait = afterOffer;
    }
}

} // namespace Dusktide
