/*
 * Shows a building's price and passes the player's order on. Init fills the dialog from the config
 * and decides once whether the button works; the click runs the offer's TryConstruct and closes
 * the dialog whatever comes of it.
 */
#include "home/BulidingDataDialog.h"

#include "framework/audio/AudioComponent.h"
#include "home/BuildingCost.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void BulidingDataDialog::Init(const std::any& userData) {
    const auto offer = std::any_cast<BuildingOffer>(userData);
    const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(offer.Building);
    // Nothing to show for an unknown building, so it closes before any button is wired.
    if (!config) return Dispose();
    Icon->Sprite = SpriteAtlas::Find(config->Icon);
    BuildingName->Content = config->Name;
    Desc->Content = config->Desc;
    DemandItem::ShowAll(*ProgressContent, DemandsOf(*config));

    const bool canConstruct = CanConstruct(*config);
    Tip->SetActive(!canConstruct);
    ConstructBtn->Interactable = canConstruct;
    // The offer is captured by value because the local one ends with Init.
    ConstructBtn->Clicked.Add(this, [this, offer] {
        Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
        offer.TryConstruct();
        Dispose();
    });
    Close->Clicked.Add(this, [this] { Dispose(); });
}

void BulidingDataDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_LevelDialogShow);
}

} // namespace Dusktide
