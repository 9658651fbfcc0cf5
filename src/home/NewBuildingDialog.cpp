/*
 * Fills an announcement from a building's config entry, or closes at once when there is none, and
 * provides the event that opens this dialog and waits until it has closed.
 */
#include "home/NewBuildingDialog.h"

#include "tables/ConfigComponent.h"

namespace Dusktide {

void NewBuildingDialog::Init(const std::any& userData) {
    const auto building = std::any_cast<MotherBaseBuildingType>(userData);
    const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(building);
    if (!config) return Dispose();
    Announce(SpriteAtlas::Find(config->Icon), config->Name, config->Desc);
}

Routine AnnounceBuilding::Invoke() const {
    const DialogHandle dialog = Dialog::OpenDialog<NewBuildingDialog>(Building);
    co_await Closed(dialog);
}

} // namespace Dusktide
