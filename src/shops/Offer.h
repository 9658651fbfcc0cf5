#pragma once

#include "engine/draw/Atlas.h"
#include "tables/player/ProductConfig.h"

#include <functional>

namespace Dusktide {

using namespace Engine;

// What something is paid with.
struct Payment {
    std::variant<CurrencyType, DrawIdeaPerson> Kind = CurrencyType::Diamond; // a currency, or somebody's fragments

    SpritePtr Icon() const;
    std::string Label() const;
    int64_t Owned() const;
    void Take(int64_t amount) const;
};

enum class Delivery {
    Sheet, // what was bought is shown on one sheet
    Field  // currency flies to its counter, things are announced one by one and do what they do when they are got
};

// One article of any shop, as the player sees it before he pays. BuyProductDialog shows it, Buy sells it.
struct Offer {
    SpritePtr Icon;
    std::string Name, Desc;
    std::string Note; // in a few words: where it comes from, how much is saved
    Dusktide::Payment Payment;
    int64_t UnitPrice = 0;
    float Discount = 1; // factor of the price
    std::vector<Good> Goods;
    std::function<int64_t()> Left; // that can still be bought; without it there is no limit
    std::string LeftText;          // "{0} left today"
    // Lowers the stock, counts the purchase, draws what nobody knows before: all that is saved together with it.
    std::function<void(int64_t pieces)> OnBuy;
    Dusktide::Delivery Delivery = Delivery::Sheet;

    int64_t Price(int64_t pieces) const;
    int64_t Most() const; // pieces, whatever the player can afford; 0 for what he can't have twice or use
};

// What has been earned is the player's, above any limit. To be saved by the caller.
void Give(const std::vector<GoalReward>& rewards);

enum class Purchase { Done, TooMany, TooExpensive };

// Takes the price, gives the goods and counts the purchase, in one save. Else nothing happens.
Purchase Buy(const Offer& offer, int64_t pieces);

} // namespace Dusktide
