#include "story/events/UnlockEvents.h"

#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/player/ItemDatabase.h"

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

Routine UnlockMotherBaseFreePerson::Invoke() const {
    UserData::Instance().MotherBaseFreePersonChatDic.try_emplace(
        UnitId, MotherBaseFreePersonData{UnitId, Position, ChatProbability, ChatPersonStyle, false, {}});
    co_return;
}

Routine UnLockSoulFragment::Invoke() const {
    UserData::Instance().DrawIdeaFragments.try_emplace(Person);
    UserData::Instance().SoulResearchs.try_emplace(Person);
    co_return;
}

} // namespace Dusktide
