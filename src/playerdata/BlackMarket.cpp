/*
 * Decides whether the black market's ship is there and what it sells. HandleBlackMarket rolls for
 * the ship, then takes each of the two tables through the same path: drop what the player can't
 * use, shuffle the rest, and fill a shelf of at most four. The shelves hold copies, so the tables
 * stay as they are. AddBlackMarketItem can put one more piece among the goods afterwards.
 */
#include "playerdata/BlackMarket.h"

#include "framework/utility/Random.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/player/ItemDatabase.h"

#include <algorithm>

namespace Dusktide {

namespace Chance = KorvaneFramework::Runtime::Utility::Random;

namespace {

using Articles = std::vector<std::shared_ptr<MarketItem>>;

const ItemConfig* ItemOf(const MarketItem& article) {
    return ConfigComponent::Get<ItemDatabase>()->FindItemConfig(article.ItemId);
}

// Takes the list by value, so the order changes in a copy and not in the market's table.
Articles Shuffled(Articles articles) {
    Chance::RealRandomList(articles);
    return articles;
}

// Moves up to so many of those that fit.
template <class Fits> void Load(Articles& from, Articles& shelf, size_t most, Fits fits) {
    for (auto article = from.begin(); article != from.end() && most > 0;) {
        if (!fits(**article)) {
            ++article;
            continue;
        }
        // The list holds shared pointers to the table's own articles; without a copy, a change to
        // an offer's BuyLimit would reach the table.
        shelf.push_back((*article)->Copy());
        // What is taken leaves the list, so a later Load on it can't offer the same entry twice.
        // What doesn't fit stays for the next call.
        article = from.erase(article);
        --most;
    }
}

// Both materials are always on board, so that nobody's building waits for luck.
Articles LoadSupplies(Articles from) {
    constexpr size_t most = 4;
    Articles shelf;
    Load(from, shelf, 2, [](const MarketItem& article) {
        const auto payment = article.Payment();
        // The variants are equal only if both hold a currency and it is Money; an article paid
        // with a person's fragments never matches.
        return payment == decltype(payment)(CurrencyType::Money);
    });
    for (const CurrencyType material : {CurrencyType::BiologicalMaterial, CurrencyType::BuildingMaterial}) {
        const auto brings = [material](const MarketItem& article) {
            const auto* exchange = dynamic_cast<const MaterialExchangeItemConfig*>(ItemOf(article));
            return exchange && exchange->ExchangeCurrencyType == material;
        };
        // A money article may already bring this material, and then no place is spent on it.
        const bool isThere = std::ranges::any_of(shelf, [&](const auto& article) { return brings(*article); });
        if (!isThere) Load(from, shelf, 1, brings);
    }
    // At most 2 + 1 + 1 places are taken before this, so the difference can't fall below zero. If
    // the two money articles bring both materials, 4 - 2 = 2 places are left for anything.
    Load(from, shelf, most - shelf.size(), [](const MarketItem&) { return true; });
    return shelf;
}

// What is of no use to the player any more stays ashore: it would lie in the way of what he lacks. So does what costs
// memories of a stranger.
Articles ForThePlayer(Articles articles) {
    const UserData& player = UserData::Instance();
    std::erase_if(articles, [&](const auto& article) {
        const ItemConfig* item = ItemOf(*article);
        const auto payment = article->Payment();
        const auto* person = std::get_if<DrawIdeaPerson>(&payment);
        // An article whose id has no item in the database is not dropped for lack of use; only its
        // price can rule it out.
        return (item && !player.HasUseFor(*item)) || (person && !player.DrawIdeaFragments.contains(*person));
    });
    return articles;
}

Articles LoadGoods(Articles from) {
    constexpr size_t most = 4;
    constexpr int chanceOfBlueprint = 35;
    const auto isBlueprint = [](const MarketItem& article) {
        const ItemConfig* item = ItemOf(article);
        return item && item->Type == ItemType::Blueprint;
    };
    Articles shelf;
    if (Chance::Probability(chanceOfBlueprint)) Load(from, shelf, 1, isBlueprint);
    // Blueprints are excluded here, so there is one at most: with it three other goods follow,
    // without it four.
    Load(from, shelf, most - shelf.size(), std::not_fn(isBlueprint));
    return shelf;
}

} // namespace

void BlackMarket::HandleBlackMarket() {
    IsShow = Chance::Probability(NextProbability);
    // After a ship the chance is 0 for one roll, then 20, 30, 40 and so on until the next ship
    // comes.
    if (NextProbability == 0)
        NextProbability = 20;
    else if (NextProbability >= 20)
        NextProbability += 10;
    Discount = Chance::GetRandom(0.6f, 1.0f);
    // Emptied even if no ship comes, so that old offers don't outlast it.
    Supplies.clear();
    Goods.clear();
    if (IsShow) {
        const auto* market = ConfigComponent::Get<MarketDatabase>();
        // Has to follow the raise above, which would otherwise turn this 0 into 20 at once.
        NextProbability = 0;
        Supplies = LoadSupplies(Shuffled(ForThePlayer(market->MarketItemConfigs)));
        Goods = LoadGoods(Shuffled(ForThePlayer(market->DefaultBlackMarketItemConfigs)));
    }
    CanShowAd = Chance::Probability(50);
}

void BlackMarket::AddBlackMarketItem(const ItemConfig& item) {
    if (std::ranges::any_of(Goods, [&](const auto& offer) { return offer->ItemId == item.Id; })) return;
    const auto offer = std::make_shared<MarketGeneralItem>();
    offer->ItemId = item.Id;
    offer->BuyLimit = 1;
    offer->Price = item.Price;
    offer->CostCurrencyType = CurrencyType::Money;
    Goods.push_back(offer);
}

} // namespace Dusktide
