/*
 * Gives the player an item, spreads the word and shows its card. ClaimItem changes the player's
 * data before Tell raises the signal and runs the item's events, so both come after the claim.
 */
#include "ui/announcements/NewItemDialog.h"

#include "battle/world/LevelAttempt.h"
#include "framework/utility/Coroutine.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/player/ItemDatabase.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

void NewItemDialog::ClaimItem(const Item& item) {
    UserData::Instance().ClaimItem(item.Id, item.Count);
    Tell(item.Id);
}

void NewItemDialog::Tell(int itemId) {
    UserData::Instance().OnGetItem.Raise(itemId);
    if (const ItemConfig* config = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(itemId))
        Utility::Coroutine::Run("LevelEvent", Event::RunEvent(config->OnGetEvents));
    // In a level no card opens; the id is passed to Evening as a reward instead.
    if (LevelAttempt::Current().Level)
        UserData::Instance().Evening.Introduce({GoalRewardType::Item, itemId});
    else
        OpenDialog<NewItemDialog>(itemId);
}

void NewItemDialog::Init(const std::any& userData) {
    // This form of any_cast throws unless the data is exactly an int.
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(std::any_cast<int>(userData));
    if (!item) return Dispose();
    Announce(SpriteAtlas::Find(item->Icon), item->Name, item->Desc);
}

} // namespace Dusktide
