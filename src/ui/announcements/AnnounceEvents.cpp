#include "ui/announcements/AnnounceEvents.h"

#include "playerdata/UserData.h"
#include "ui/announcements/NewItemDialog.h"
#include "ui/announcements/NewZombieDialog.h"

namespace Dusktide {

// Whom the reward has brought is introduced; what can be counted needs no introduction.
std::shared_ptr<Event> ConvertRewardEvent(const GoalReward& reward) {
    const int* id = std::get_if<int>(&reward.Para);
    if (!id || reward.Type != GoalRewardType::UnlockZombie) return nullptr;
    const auto event = std::make_shared<UnlockZombie>();
    event->ZombieId = *id;
    return event;
}

Routine UnlockZombie::Invoke() const {
    if (!UserData::Instance().HasUnlockZombie(ZombieId)) co_return;
    const DialogHandle dialog = Dialog::OpenDialog<NewZombieDialog>(ZombieId);
    co_await Closed(dialog);
}

Routine UnlockItem::Invoke() const {
    if (!UserData::Instance().HasItem(ItemId)) co_return;
    const DialogHandle dialog = Dialog::OpenDialog<NewItemDialog>(ItemId);
    co_await Closed(dialog);
}

} // namespace Dusktide
