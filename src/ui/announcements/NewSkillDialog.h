#pragma once

#include "ui/announcements/Announcement.h"

namespace Dusktide {

// Shows a skill that the player has just got. Opened with its id.
class NewSkillDialog final : public Announcement {
protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(NewSkillDialog, Announcement)

} // namespace Dusktide
