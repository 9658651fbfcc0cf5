#pragma once

#include "ui/announcements/Announcement.h"

namespace Dusktide {

// Shows an upgrade that can be bought from now on. Its data is a pointer to the upgrade's row.
class NewUpgradeEffectDialog final : public Announcement {
protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(NewUpgradeEffectDialog, Announcement)

} // namespace Dusktide
