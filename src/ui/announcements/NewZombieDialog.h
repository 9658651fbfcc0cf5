#pragma once

#include "ui/announcements/Announcement.h"

namespace Dusktide {

// Shows a kind of zombie that the player has just got. Opened with its id.
class NewZombieDialog final : public Announcement {
protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(NewZombieDialog, Announcement)

} // namespace Dusktide
