/*
 * Turns rows of the product table into Offers and draws the surprises of the day. Both rest on
 * DailyReset in the player's data, which holds the pieces bought per counter and the products
 * drawn, each written as a prefix and a Guid. DailySurprises draws only what is still empty and
 * then looks the stored strings up, so repeated calls on one day give the same products.
 */
#include "shops/StoreOffers.h"

#include "framework/utility/Random.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/ReferenceConstant.h"
#include "tables/Words.h"
#include "tables/player/StoreDatabase.h"

namespace Dusktide {

namespace Random = KorvaneFramework::Runtime::Utility::Random;

namespace {

constexpr const char* LeftTodayKey = "[BuyProductDialog.67685c18ddd009f61f79f362d07c475d]";

DailyReset& Today() { return UserData::Instance().UserWorld.DailyReset; }

void DrawDailySurprises(const StoreDatabase& store) {
    using namespace ReferenceConstant;
    const auto& specials = store.LimitedTimeSpecialPriceProdcuts;
    // An empty string means not drawn yet. An empty table is skipped, as there is nothing to pick
    // from.
    if (Today().DailySurpriseLimit5Diamond.empty() && !specials.empty())
        Today().DailySurpriseLimit5Diamond = std::string(Diamond5) + Random::GetRandom(specials).Guid;
    if (!Today().DailySurprise75Off.empty()) return;
    constexpr size_t most = 3;
    // All supplies go in, are shuffled and cut to three, so none is drawn twice. With only two in
    // the table the min keeps both; a plain resize to three would add an empty string.
    for (const GeneralProductConfig& product : store.SuppliesProdcuts)
        Today().DailySurprise75Off.push_back(std::string(Off80) + product.Guid);
    Random::RealRandomList(Today().DailySurprise75Off);
    Today().DailySurprise75Off.resize(std::min(most, store.SuppliesProdcuts.size()));
}

// Null if the prefix differs or the Guid is no longer in the table. The result points into
// products and lives only as long as they do.
const GeneralProductConfig* FindProduct(const std::vector<GeneralProductConfig>& products, std::string_view prefix,
                                        const std::string& drawn) {
    if (!drawn.starts_with(prefix)) return nullptr;
    const auto found = std::ranges::find(products, drawn.substr(prefix.size()), &GeneralProductConfig::Guid);
    return found == products.end() ? nullptr : &*found;
}

} // namespace

Offer StoreOffer(const ProductBaseConfig& product) {
    // Offers with the same Guid share this counter, wherever they are shown: with a limit of 5 and
    // 2 bought in one list, the other has 3 left as well.
    const std::string counter = product.Guid + "StoreProductBuyLimit";
    // Left and OnBuy hold copies of the key and the limit and ask Today() when called, so the
    // Offer may outlive the product it was made from.
    return {.Icon = SpriteAtlas::Find(product.Icon),
            .Name = product.Name,
            .Desc = product.Desc,
            .Note = product.Addition,
            .Payment = {product.Cost.Type},
            .UnitPrice = product.Cost.Count,
            .Goods = product.Goods(),
            .Left = [counter, limit = product.BuyLimit] { return limit - Today().GetCount(counter); },
            .LeftText = Words(LeftTodayKey),
            .OnBuy = [counter](int64_t pieces) { Today().Count[counter] += static_cast<int>(pieces); }};
}

std::vector<std::optional<Offer>> DailySurprises() {
    constexpr float discount = 0.75f;
    const StoreDatabase& store = *ConfigComponent::Get<StoreDatabase>();
    DrawDailySurprises(store);
    // The first place belongs to the special and stays empty if there is none.
    std::vector<std::optional<Offer>> offers(1);
    if (const auto* special = FindProduct(store.LimitedTimeSpecialPriceProdcuts, ReferenceConstant::Diamond5,
                                          Today().DailySurpriseLimit5Diamond)) {
        offers[0] = StoreOffer(*special);
        offers[0]->Note = Words("[StorePanel.OnlyToday]");
    }
    for (const std::string& drawn : Today().DailySurprise75Off) {
        // Added before the lookup, so a supply that isn't found leaves a gap and the others keep
        // their places.
        std::optional<Offer>& offer = offers.emplace_back();
        const auto* supply = FindProduct(store.SuppliesProdcuts, ReferenceConstant::Off80, drawn);
        if (!supply) continue;
        // A copy, as the table must keep the normal Guid, limit and note.
        GeneralProductConfig cheaper = *supply;
        cheaper.Guid = drawn; // counted apart from the same at its full price
        cheaper.BuyLimit = 1;
        cheaper.Addition = "-25%";
        offer = StoreOffer(cheaper);
        // Has to agree with the "-25%" above. A supply for 10 then costs 8, as Price rounds 7.5
        // up.
        offer->Discount = discount;
    }
    return offers;
}

} // namespace Dusktide
