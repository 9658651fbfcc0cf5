#pragma once

#include "tables/player/MotherBaseBuildingDatabase.h"
#include "ui/announcements/Announcement.h"

namespace Dusktide {

// Shows a building that has just been finished, whose type is the data. Its story begins when the player has seen it.
class NewBuildingDialog final : public Announcement {
protected:
    void Init(const std::any& userData) override;
    void OnContinue() override;

private:
    MotherBaseBuildingType m_Building{};
};
REFLECT_DERIVED(NewBuildingDialog, Announcement)

} // namespace Dusktide
