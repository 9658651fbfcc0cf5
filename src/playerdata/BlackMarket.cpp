#include "playerdata/BlackMarket.h"

#include "tables/player/ItemDatabase.h"

#include <algorithm>

namespace Dusktide {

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
