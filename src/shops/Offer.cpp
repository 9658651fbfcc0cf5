/*
 * Works out what an Offer costs and how many pieces can be had, and carries out the purchase. In
 * Buy, Most and Price decide first; then Payment takes the price, the offer's OnBuy counts the
 * pieces, Give hands out the goods and one save follows. Both checks come before the first change,
 * so a refusal leaves the player's data alone. Payment lets the rest ignore whether a currency or
 * somebody's fragments are spent.
 */
#include "shops/Offer.h"

#include "levels/GoalComponent.h"
#include "levels/hud/Main.h"
#include "levels/hud/PopUpRewardTip.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/player/SoulFragmentDatabase.h"
#include "ui/ResourceComponent.h"
#include "ui/announcements/NewItemDialog.h"

#include <cmath>
#include <limits>

namespace Dusktide {
namespace {

// The largest int, though counts are int64_t. Most takes any room below it for a real limit.
constexpr int64_t NoLimit = std::numeric_limits<int>::max();

// How often the player can still get it.
int64_t RoomFor(const GoalReward& reward) {
    UserData& player = UserData::Instance();
    // One more if the player doesn't have it yet, else none.
    const auto once = [](bool isOwned) { return isOwned ? int64_t{0} : 1; };
    if (const auto* skin = std::get_if<ZombieSkinReward>(&reward.Para))
        return once(player.IsZombieSkinUnLock(skin->ZombieId, skin->SkinId));
    if (const auto* exp = std::get_if<ZombieExpReward>(&reward.Para)) {
        const ZombieDetailData* zombie = player.GetZombieDetailData(exp->ZombieId);
        // Whole portions only: with 60 exp missing and 25 in a portion there is room for 2. The
        // max keeps a Value of 0 from dividing by zero.
        return zombie ? (zombie->NeedExp() - zombie->CurrentExp) / std::max(exp->Value, 1) : 0;
    }
    const int* id = std::get_if<int>(&reward.Para);
    // What carries no id, such as a currency, can be had without end.
    if (!id) return NoLimit;
    if (reward.Type == GoalRewardType::UnlockZombie) return once(player.HasUnlockZombie(*id));
    if (reward.Type == GoalRewardType::Skill) return once(player.GetSkillLevel(*id) > 0);
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(*id);
    // An id that isn't in the table leaves no room, so an offer containing it can't be bought.
    if (!item) return 0;
    return item->Only ? once(player.HasItem(*id)) : NoLimit;
}

bool IsOfUse(const GoalReward& reward) {
    if (reward.Type != GoalRewardType::Item) return true;
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(std::get<int>(reward.Para));
    return item && UserData::Instance().HasUseFor(*item);
}

void Give(const GoalReward& reward, int64_t times, Delivery delivery) {
    UserData& player = UserData::Instance();
    if (const auto* currency = std::get_if<CurrencyReward>(&reward.Para)) {
        const int64_t amount = currency->Count * times;
        // For Field the amount goes to the tip, and this function adds nothing to the balance
        // itself.
        if (delivery == Delivery::Field)
            PopUpRewardTip::CreateTip(Game::MainHUD->Owner(), currency->Type, amount);
        else
            player.AddCurrencyWithOutMaxValue(currency->Type, static_cast<double>(amount)); // it has been paid for
    } else if (reward.Type == GoalRewardType::Item) {
        player.ClaimItem(std::get<int>(reward.Para), static_cast<int>(times));
    } else {
        while (times-- > 0) GoalComponent::InvokeReward(reward);
    }
}

} // namespace

SpritePtr Payment::Icon() const {
    if (const auto* currency = std::get_if<CurrencyType>(&Kind))
        return ResourceComponent::GetCurrencyTypeIcon(*currency);
    const auto* person = ConfigComponent::Get<SoulFragmentDatabase>()->FindSoulFragmentConfig(std::get<1>(Kind));
    return person ? SpriteAtlas::Find(person->SoulSpriteOrdinary) : nullptr;
}

std::string Payment::Label() const {
    const auto* currency = std::get_if<CurrencyType>(&Kind);
    return currency ? EnumLabel::GetCurrencyTypeLabel(*currency)
                    : EnumLabel::GetSoulFragmentTypeLabel(std::get<DrawIdeaPerson>(Kind));
}

int64_t Payment::Owned() const {
    const UserData& player = UserData::Instance();
    // A fraction is cut off: 9.8 counts as 9 and doesn't pay for 10.
    if (const auto* currency = std::get_if<CurrencyType>(&Kind))
        return static_cast<int64_t>(player.GetCurrencyValue(*currency));
    // Looked up with find, as a person without an entry simply means 0 fragments.
    const auto fragments = player.DrawIdeaFragments.find(std::get<DrawIdeaPerson>(Kind));
    return fragments == player.DrawIdeaFragments.end() ? 0 : fragments->second;
}

// Doesn't check the balance; Buy compares the price with Owned before it calls this.
void Payment::Take(int64_t amount) const {
    UserData& player = UserData::Instance();
    if (const auto* currency = std::get_if<CurrencyType>(&Kind))
        player.Afford(*currency, static_cast<double>(amount));
    else
        player.DrawIdeaFragments[std::get<DrawIdeaPerson>(Kind)] -= static_cast<int>(amount);
}

int64_t Offer::Price(int64_t pieces) const {
    // Without a discount the price stays in whole numbers, since a float can't hold every large
    // amount exactly.
    if (Discount == 1) return UnitPrice * pieces;
    // Rounded up once for the whole purchase, not per piece: at 0.75 and a unit price of 50, one
    // piece costs 38 (37.5), two cost 75.
    return static_cast<int64_t>(std::ceil(Discount * static_cast<float>(UnitPrice) * static_cast<float>(pieces)));
}

int64_t Offer::Most() const {
    if (Goods.size() == 1 && !IsOfUse(Goods.front().Reward)) return 0; // a pack is worth it for the rest
    int64_t most = Left ? std::max<int64_t>(Left(), 0) : NoLimit;
    for (const Good& good : Goods) {
        const int64_t room = RoomFor(good.Reward);
        // The tightest good decides: room for 7 at 2 per piece allows 3 pieces. One with no room,
        // such as a skin already owned, brings a whole pack down to 0.
        if (room < NoLimit) most = std::min(most, static_cast<int64_t>(static_cast<float>(room) / good.PerPiece));
    }
    return most;
}

// Delivery::Sheet adds currencies straight to the balance, without a tip.
void Give(const std::vector<GoalReward>& rewards) {
    for (const GoalReward& reward : rewards) Give(reward, 1, Delivery::Sheet);
}

Purchase Buy(const Offer& offer, int64_t pieces) {
    // Most is asked again here, because the stock may have changed since the count was chosen.
    if (pieces < 1 || pieces > offer.Most()) return Purchase::TooMany;
    const int64_t price = offer.Price(pieces);
    // A negative price is refused too; taking it would add to the balance.
    if (price < 0 || price > offer.Payment.Owned()) return Purchase::TooExpensive;
    offer.Payment.Take(price);
    // Runs before the save, so the count and the goods are stored together.
    if (offer.OnBuy) offer.OnBuy(pieces);
    for (const Good& good : offer.Goods) Give(good.Reward, good.Times(pieces), offer.Delivery);
    PlayerSave::SaveGame();
    // Told once for each item among the goods, however many pieces were bought, and after the
    // save.
    if (offer.Delivery == Delivery::Field)
        for (const Good& good : offer.Goods)
            if (good.Reward.Type == GoalRewardType::Item) NewItemDialog::Tell(std::get<int>(good.Reward.Para));
    return Purchase::Done;
}

} // namespace Dusktide
