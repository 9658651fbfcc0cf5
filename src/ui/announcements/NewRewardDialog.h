#pragma once

#include "ui/announcements/Announcement.h"

namespace Dusktide {

// Shows whatever the player has been given; the one who opens it says what. Its data is a NewRewardDialog::Data.
class NewRewardDialog : public Announcement {
public:
    struct Data {
        SpritePtr Icon;
        float IconScale = 1;
        std::string Name, Desc; // as the player reads them
    };

protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(NewRewardDialog, Announcement)

// The same for the clothes of a zombie. It follows something that was opened, so it doesn't make an entrance of its
// own.
class NewSkinDialog final : public NewRewardDialog {
protected:
    void OnOpen() override {}
};
REFLECT_DERIVED(NewSkinDialog, NewRewardDialog)

} // namespace Dusktide
