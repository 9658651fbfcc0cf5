/*
 * Turns rewards into events that introduce them. When invoked, an event first checks in the
 * player's data that the thing is there, and ends at once if it isn't. Otherwise it opens the card
 * and waits for it to close, so whoever awaits the event goes on only afterwards.
 */
#include "ui/announcements/AnnounceEvents.h"

#include "playerdata/UserData.h"
#include "ui/announcements/NewItemDialog.h"
#include "ui/announcements/NewSkillDialog.h"
#include "ui/announcements/NewZombieDialog.h"

namespace Dusktide {

// Zombies and skills are introduced; what can be counted needs no introduction.
std::shared_ptr<Event> ConvertRewardEvent(const GoalReward& reward) {
    // Gives null when Para holds something other than an int, and then no event is made.
    const int* id = std::get_if<int>(&reward.Para);
    if (id && reward.Type == GoalRewardType::UnlockZombie) return std::make_shared<UnlockZombie>(*id);
    if (id && reward.Type == GoalRewardType::Skill) return std::make_shared<UnlockSkill>(*id);
    return nullptr;
}

Routine UnlockZombie::Invoke() const {
    if (!UserData::Instance().HasUnlockZombie(ZombieId)) co_return;
    const DialogHandle dialog = Dialog::OpenDialog<NewZombieDialog>(ZombieId);
    co_await Closed(dialog);
}

Routine UnlockSkill::Invoke() const {
    // Level 0 counts as not having the skill.
    if (!UserData::Instance().GetSkillLevel(SkillId)) co_return;
    const DialogHandle dialog = Dialog::OpenDialog<NewSkillDialog>(SkillId);
    co_await Closed(dialog);
}

Routine UnlockItem::Invoke() const {
    if (!UserData::Instance().HasItem(ItemId)) co_return;
    const DialogHandle dialog = Dialog::OpenDialog<NewItemDialog>(ItemId);
    co_await Closed(dialog);
}

} // namespace Dusktide
