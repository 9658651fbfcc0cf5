#pragma once

#include "tables/levels/GoalReward.h"

#include <memory>

namespace Dusktide {

struct ItemConfig;

// An article of the black market, as it is offered now.
struct MarketItem {
    int ItemId = 0;
    int64_t BuyLimit = 0;
    int64_t Price = 0;
    virtual ~MarketItem() = default;

protected:
    MarketItem() = default; // only its kinds exist
};
REFLECT(MarketItem, ItemId, BuyLimit, Price)

struct MarketSoulFragmentItem : MarketItem {
    DrawIdeaPerson FragmentType = DrawIdeaPerson::Girl;
};
REFLECT_DERIVED(MarketSoulFragmentItem, MarketItem, FragmentType)

struct MarketGeneralItem : MarketItem {
    CurrencyType CostCurrencyType = CurrencyType::Energy;
};
REFLECT_DERIVED(MarketGeneralItem, MarketItem, CostCurrencyType)

struct BlackMarket {
    bool IsFirstOpen = true;
    bool IsShow = false;
    bool CanShowAd = false;
    int NextProbability = 100; // percent, that it opens at the next roll
    std::vector<std::shared_ptr<MarketItem>> Supplies, Goods;
    float Discount = 0;

    void AddBlackMarketItem(const ItemConfig& item); // a piece of it, for money, unless it is on offer
};
REFLECT(BlackMarket, IsFirstOpen, IsShow, CanShowAd, NextProbability, Supplies, Goods, Discount)

} // namespace Dusktide
