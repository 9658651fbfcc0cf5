#pragma once

#include "playerdata/Item.h"
#include "ui/announcements/Announcement.h"

namespace Dusktide {

// Shows an item that the player has just got.
class NewItemDialog final : public Announcement {
public:
    // Gives the player the item and lets it do what it does when it is got. What is found in a battle is shown at home.
    static void ClaimItem(const Item& item);
    static void Tell(int itemId); // the same for what is the player's already

protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(NewItemDialog, Announcement)

} // namespace Dusktide
