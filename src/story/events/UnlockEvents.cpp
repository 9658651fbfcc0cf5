/*
 * Enters what the story gives into the player's data and tells the skill bar or the home base, if
 * there is one at the moment. Levels, persons and fragments that are already entered stay as they
 * are. Market goods and items are first looked up in the ItemDatabase, and an unknown id has no
 * effect.
 */
#include "story/events/UnlockEvents.h"

#include "framework/utility/Coroutine.h"
#include "home/MotherBaseController.h"
#include "levels/scene/Props.h"
#include "playerdata/UserData.h"
#include "skills/SkillBar.h"
#include "tables/ConfigComponent.h"
#include "tables/player/ItemDatabase.h"
#include "ui/announcements/NewItemDialog.h"
#include "ui/announcements/NewSkillDialog.h"

namespace Dusktide {

Routine UnlockLevel::Invoke() const {
    auto& levels = UserData::Instance().UnlockLevelIds;
    if (!std::ranges::count(levels, LevelId)) levels.push_back(LevelId);
    co_return;
}

Routine UnlockBlackMarketItem::Invoke() const {
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(Id);
    if (item) UserData::Instance().UserWorld.BlackMarket.AddBlackMarketItem(*item);
    co_return;
}

Routine GetCharacterSkill::Invoke() const {
    if (!UserData::Instance().UnlockSkill(Id)) co_return;
    Dialog::OpenDialog<NewSkillDialog>(Id);
    if (SkillBar::Current) SkillBar::Current->RefreshSkill();
}

Routine GetItem::Invoke() const {
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(Id);
    if (!item || UserData::Instance().HasItem(Id)) co_return;
    // An item with a prefab is only dropped at Position here; neither its pick-up events nor the
    // claim below are run by this event.
    if (!item->Prefab.empty()) {
        Props::DropItem(Id, Position);
        co_return;
    }
    // The id is captured by value, because this is called only after the last pick-up event, when
    // GetItem itself may be gone.
    const auto give = [id = Id] { NewItemDialog::ClaimItem({id, 1}); };
    KorvaneFramework::Runtime::Utility::Coroutine::Run("LevelEvent", Event::RunEvent(item->OnPickUpEvents, give));
}

Routine UnlockMotherBaseFreePerson::Invoke() const {
    const std::vector<std::string> guids =
        ConfigComponent::Get<MotherBaseFreePersonChatDatabase>()->AllOf(ChatPersonStyle);
    // A person who is already there keeps the stored data, and isNew is then false, so the base
    // doesn't get the same one twice.
    const auto [person, isNew] = UserData::Instance().MotherBaseFreePersonChatDic.try_emplace(
        UnitId, MotherBaseFreePersonData{UnitId, Position, ChatProbability, ChatPersonStyle, false, guids});
    if (isNew && MotherBaseController::Current()) MotherBaseController::Current()->AddFreePerson(person->second);
    co_return;
}

Routine UnLockSoulFragment::Invoke() const {
    // The two maps are filled independently: a person found in just one is added to the other, and
    // existing entries keep their contents.
    UserData::Instance().DrawIdeaFragments.try_emplace(Person);
    UserData::Instance().SoulResearchs.try_emplace(Person);
    co_return;
}

} // namespace Dusktide
