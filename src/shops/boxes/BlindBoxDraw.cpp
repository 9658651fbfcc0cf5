/*
 * Sets the price of boxes, draws from them by weight and hands over the finds. Open() pays through
 * Buy() and draws inside the purchase callback, so nothing is drawn unless the payment goes
 * through. Each draw gives its reward before the next one starts, which lets a skin found twice in
 * one purchase count as a duplicate. The offers for coins are chosen apart from this, from the
 * number of the week.
 */
#include "shops/boxes/BlindBoxDraw.h"

#include "framework/debug/Log.h"
#include "framework/utility/Random.h"
#include "playerdata/UserData.h"
#include "shops/Offer.h"

namespace Dusktide {

namespace Chance = KorvaneFramework::Runtime::Utility::Random;

namespace {

constexpr int CoinsForBox = 5;

int TotalWeight(const BlindBoxConfig& box) {
    int total = 0;
    for (const BlindBoxReward& tier : box.BlindBoxRewards) total += tier.Weight;
    return total;
}

} // namespace

CurrencyReward BlindBoxDraw::PriceOf(const BlindBoxConfig& box, int count) {
    // Coupons are never mixed with money, and ten boxes cost ten of them. For a box at 100, ten
    // cost 900 to a player with 7 coupons, but 10 coupons to one who has 10.
    if (UserData::Instance().CanAfford(CurrencyType::BlindBoxCoupon, count))
        return {CurrencyType::BlindBoxCoupon, count};
    return {box.Cost.Type, box.Cost.Count * (count == 10 ? 9 : count)};
}

BlindBoxDraw::Result BlindBoxDraw::Open(const BlindBoxConfig& box, int count, std::vector<BlindBoxRewardData>& finds) {
    if (count < 1 || !box.CanBeDrawn()) {
        KorvaneFramework::Log::Error("Nothing can be drawn from the box {0}, so it isn't sold.", box.Name);
        return Result::Empty;
    }
    const CurrencyReward price = PriceOf(box, count);
    Offer offer;
    offer.Payment = {price.Type};
    // The price already covers the whole count, with the discount, so the batch is bought as a
    // single unit below.
    offer.UnitPrice = price.Count;
    // Everything is captured by reference, so the callback must not outlive this call.
    offer.OnBuy = [&](int64_t) {
        if (box.IsGiveBlindCoin)
            UserData::Instance().AddCurrencyWithOutMaxValue(CurrencyType::BlindBoxCoin, CoinsForBox * count);
        for (int i = 0; i < count; ++i) finds.push_back(GetRandomReward(box));
    };
    // Any result other than Done is reported as too expensive.
    return Buy(offer, 1) == Purchase::Done ? Result::Opened : Result::TooExpensive;
}

size_t BlindBoxDraw::GetWeightIndex(const BlindBoxConfig& box, int drawn) {
    // With weights 70, 25 and 5, a draw of 80 passes the first tier, leaves 10 and stops at the
    // second. A tier of weight 0 is never chosen. A draw as high as the sum runs off the end,
    // where at() throws.
    size_t tier = 0;
    while (drawn >= box.BlindBoxRewards.at(tier).Weight) drawn -= box.BlindBoxRewards[tier++].Weight;
    return tier;
}

BlindBoxRewardData BlindBoxDraw::GetRandomReward(const BlindBoxConfig& box) {
    UserData& player = UserData::Instance();
    const BlindBoxReward& tier = box.BlindBoxRewards[GetWeightIndex(box, Chance::GetRandom(TotalWeight(box)))];
    BlindBoxRewardData find{tier.BlindBoxRewardType, 0, Chance::GetRandom(tier.GoalRewards)};
    if (const auto* skin = std::get_if<ZombieSkinReward>(&find.Reward.Para)) {
        // This is asked before Give() below, or each skin would look like one the player had
        // already.
        find.IsNew = !player.IsZombieSkinUnLock(skin->ZombieId, skin->SkinId);
        if (!find.IsNew) find.BlindBoxCoin = tier.BlindBoxCoin;
        player.AddCurrencyWithOutMaxValue(CurrencyType::BlindBoxCoin, static_cast<double>(find.BlindBoxCoin));
    }
    Give({find.Reward});
    return find;
}

std::vector<const BlindBoxCoinChangeConfig*> BlindBoxDraw::OffersOf(const BlindBoxDatabase& boxes, int week) {
    constexpr size_t mostOfWeek = 4;
    std::vector<const BlindBoxCoinChangeConfig*> offers;
    for (const auto& offer : boxes.BlindBoxCoinChangeRandomPool) offers.push_back(&offer);
    // The seed depends on the week alone, so the same week and the same pool give the same order.
    // A pool of three is offered whole. The pointers lead into boxes, which must outlive the list.
    Engine::Random random(static_cast<uint32_t>(week) * 2654435761u); // the same for everybody
    for (size_t last = offers.size(); last > 1; --last)
        std::swap(offers[last - 1], offers[static_cast<size_t>(random.Int(0, static_cast<int>(last)))]);
    if (offers.size() > mostOfWeek) offers.resize(mostOfWeek);
    for (const auto& offer : boxes.BlindBoxCoinChangeFixedPool) offers.push_back(&offer);
    return offers;
}

} // namespace Dusktide
