#pragma once

#include "tables/levels/GoalReward.h"

#include <memory>

namespace Dusktide {

struct ItemConfig;

// An article of the black market, in the table and as it is offered now.
struct MarketItem {
    int ItemId = 0;
    int64_t BuyLimit = 0; // pieces that are left
    int64_t Price = 0;    // for a piece, without the discount

    virtual ~MarketItem() = default;
    virtual std::shared_ptr<MarketItem> Copy() const = 0;
    virtual std::variant<CurrencyType, DrawIdeaPerson> Payment() const = 0;

protected:
    MarketItem() = default; // only its kinds exist
};
REFLECT(MarketItem, ItemId, BuyLimit, Price)

struct MarketSoulFragmentItem : MarketItem {
    DrawIdeaPerson FragmentType = DrawIdeaPerson::Girl;

    std::shared_ptr<MarketItem> Copy() const override { return std::make_shared<MarketSoulFragmentItem>(*this); }
    std::variant<CurrencyType, DrawIdeaPerson> Payment() const override { return FragmentType; }
};
REFLECT_DERIVED(MarketSoulFragmentItem, MarketItem, FragmentType)

struct MarketGeneralItem : MarketItem {
    CurrencyType CostCurrencyType = CurrencyType::Energy;

    std::shared_ptr<MarketItem> Copy() const override { return std::make_shared<MarketGeneralItem>(*this); }
    std::variant<CurrencyType, DrawIdeaPerson> Payment() const override { return CostCurrencyType; }
};
REFLECT_DERIVED(MarketGeneralItem, MarketItem, CostCurrencyType)

// What its ships may have on board.
struct MarketDatabase {
    std::vector<std::shared_ptr<MarketItem>> MarketItemConfigs;             // supplies
    std::vector<std::shared_ptr<MarketItem>> DefaultBlackMarketItemConfigs; // goods
};
REFLECT(MarketDatabase, MarketItemConfigs, DefaultBlackMarketItemConfigs)

// A ship that lies at the home base after some battles, until the next one begins.
struct BlackMarket {
    bool IsFirstOpen = true;
    bool IsShow = false;       // it is there
    bool CanShowAd = false;    // else it can be called for a film
    int NextProbability = 100; // percent, that it is there after the next roll
    std::vector<std::shared_ptr<MarketItem>> Supplies, Goods;
    float Discount = 0; // factor of all prices

    void HandleBlackMarket();                        // rolls, and fills its shelves
    void AddBlackMarketItem(const ItemConfig& item); // a piece of it, for money, unless it is on offer
};
REFLECT(BlackMarket, IsFirstOpen, IsShow, CanShowAd, NextProbability, Supplies, Goods, Discount)

} // namespace Dusktide
