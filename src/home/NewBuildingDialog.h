#pragma once

#include "tables/player/MotherBaseBuildingDatabase.h"
#include "ui/announcements/Announcement.h"

namespace Dusktide {

// Shows a building that has just been finished, whose type is the data.
class NewBuildingDialog final : public Announcement {
protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(NewBuildingDialog, Announcement)

// The first event in the story of a building: the player has seen it.
struct AnnounceBuilding final : Event {
    MotherBaseBuildingType Building;
    explicit AnnounceBuilding(MotherBaseBuildingType building = {}) : Building(building) {}
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(AnnounceBuilding, Event, Building)

} // namespace Dusktide
