/*
 * Covers blind boxes from the arithmetic of a draw to the taps in the dialogs. The first tests
 * call BlindBoxDraw directly for tiers, prices, opening and weekly offers, and the last one drives
 * the buying and opening dialogs frame by frame. BoxGame supplies a box with a single prize and a
 * player without diamonds, coins or coupons, so that each test sets the balance it needs and can
 * tell exactly what was spent.
 */
#include "engine/app/Elements.h"
#include "engine/ui/EventSystem.h"
#include "home/HomeGame.h"
#include "shops/boxes/BlindBoxDialogs.h"
#include "shops/boxes/BlindBoxDraw.h"
#include "shops/boxes/OpenBlindBoxDialog.h"
#include "tables/ConfigComponent.h"

namespace Dusktide {
namespace {

constexpr auto Coin = CurrencyType::BlindBoxCoin, Coupon = CurrencyType::BlindBoxCoupon;

const ZombieSkinReward Beach{10000, 2};

struct BoxGame : HomeGame {
    BlindBoxConfig Box;

    BoxGame() : HomeGame({}) {
        Box.Name = "Box";
        Box.Icon = "capsule_luggage";
        Box.Cost = {CurrencyType::Diamond, 10};
        // With one tier and one reward the draw has no choice, so the results below are certain in
        // spite of chance.
        Box.BlindBoxRewards = {{BlindBoxRewardType::Rare, 1, 20, {{GoalRewardType::ZombieSkin, Beach}}}};
        for (const CurrencyType type : {CurrencyType::Diamond, Coin, Coupon}) Player().SetCurrencyValue(type, 0);
    }
    static double Owned(CurrencyType type) { return Player().GetCurrencyValue(type); }
};

TEST(BlindBox, TierIsDrawnByItsWeight) {
    BlindBoxConfig box;
    box.BlindBoxRewards = {{.Weight = 5}, {.Weight = 0}, {.Weight = 5}};
    // The weights add up to 10. Numbers 0 to 4 fall to the first tier and 5 to 9 to the third; the
    // tier of weight 0 covers no number and is passed over.
    const std::pair<int, size_t> draws[] = {{0, 0}, {4, 0}, {5, 2}, {9, 2}};
    for (const auto& [drawn, tier] : draws) EXPECT_EQ(BlindBoxDraw::GetWeightIndex(box, drawn), tier) << drawn;
}

TEST(BlindBox, CouponsGoFirstAndTenCostAsMuchAsNine) {
    BoxGame game;
    const auto price = [&](int count) { return BlindBoxDraw::PriceOf(game.Box, count); };
    // Ten boxes at 10 diamonds cost 9 * 10.
    EXPECT_EQ(price(10).Count, 90);
    game.Player().SetCurrencyValue(Coupon, 1);
    EXPECT_EQ(price(1).Type, Coupon);
    // One coupon pays for one box but not for a part of ten, so the price goes back to diamonds.
    EXPECT_EQ(price(10).Type, CurrencyType::Diamond);
    game.Player().SetCurrencyValue(Coupon, 10);
    // Coupons get no rebate: ten boxes take ten of them, not nine.
    EXPECT_EQ(price(10).Count, 10);
}

TEST(BlindBox, PriceAndAllFindsAreInOneSaveBeforeAnythingIsShown) {
    BoxGame game;
    std::vector<BlindBoxRewardData> finds;
    // One short of the 90 that ten boxes cost. The refusal must leave both the list of finds and
    // the balance alone.
    game.Player().SetCurrencyValue(CurrencyType::Diamond, 89);
    EXPECT_EQ(BlindBoxDraw::Open(game.Box, 10, finds), BlindBoxDraw::Result::TooExpensive);
    EXPECT_TRUE(finds.empty());
    EXPECT_EQ(game.Owned(CurrencyType::Diamond), 89);

    game.Player().SetCurrencyValue(CurrencyType::Diamond, 95);
    ASSERT_EQ(BlindBoxDraw::Open(game.Box, 10, finds), BlindBoxDraw::Result::Opened);
    ASSERT_EQ(finds.size(), 10u);
    EXPECT_TRUE(finds[0].IsNew);
    // Finds are judged one after another, so a skin from the same draw already counts as owned.
    EXPECT_FALSE(finds[1].IsNew) << "it has just come out of the first one";
    const auto saved = game.Saved();
    EXPECT_EQ(saved->GetCurrencyValue(CurrencyType::Diamond), 5);
    // The nine repeats bring 20 coins apiece, the number given to the tier in BoxGame, and 50 more
    // are expected on top: 230 in all.
    EXPECT_EQ(saved->GetCurrencyValue(Coin), 50 + 9 * 20);
    EXPECT_TRUE(saved->IsZombieSkinUnLock(Beach.ZombieId, Beach.SkinId));
}

TEST(BlindBox, NobodyPaysForABoxWithNothingInIt) {
    BoxGame game;
    game.Player().SetCurrencyValue(CurrencyType::Diamond, 100);
    // No tier at all, a tier that can't be drawn, and a tier that can be drawn but holds no
    // reward.
    const std::vector<BlindBoxReward> broken[] = {{}, {{.Weight = 0}}, {{.Weight = 3}}};
    std::vector<BlindBoxRewardData> finds;
    for (const auto& tiers : broken) {
        game.Box.BlindBoxRewards = tiers;
        EXPECT_EQ(BlindBoxDraw::Open(game.Box, 1, finds), BlindBoxDraw::Result::Empty);
    }
    EXPECT_EQ(game.Owned(CurrencyType::Diamond), 100);
}

TEST(BlindBox, OffersStayForAWeek) {
    ConfigComponent::LoadNow();
    const auto& table = *ConfigComponent::Get<BlindBoxDatabase>();
    const auto week = BlindBoxDraw::OffersOf(table, 7);
    // Four offers come from the random pool, and the whole fixed pool is added.
    EXPECT_EQ(week.size(), 4 + table.BlindBoxCoinChangeFixedPool.size());
    EXPECT_EQ(week, BlindBoxDraw::OffersOf(table, 7));
    // Holds pointers into the table, so an offer that returns in another week is counted once.
    // Over 53 weeks, the most a calendar year can have, everything in both pools must have had its
    // turn.
    std::set<const BlindBoxCoinChangeConfig*> year;
    for (int other = 1; other <= 53; ++other)
        for (const auto* offer : BlindBoxDraw::OffersOf(table, other)) year.insert(offer);
    EXPECT_EQ(year.size(), table.BlindBoxCoinChangeRandomPool.size() + table.BlindBoxCoinChangeFixedPool.size());

    BlindBoxDatabase small;
    // Fewer entries than the four that are wanted: all three are offered, and none twice.
    small.BlindBoxCoinChangeRandomPool.resize(3);
    EXPECT_EQ(BlindBoxDraw::OffersOf(small, 7).size(), 3u);
}

TEST(BlindBox, IsOpenedWithATapAndClosedWithAnother) {
    BoxGame game;
    game.Player().SetCurrencyValue(CurrencyType::Diamond, 30);
    // The dialog gets a pointer to the box, which therefore has to stay alive in the game while
    // the dialog is open.
    Dialog::OpenDialog<BlindBoxBuyDialog>(static_cast<const BlindBoxConfig*>(&game.Box));
    ASSERT_TRUE(game.Until([&] { return game.Opened<BlindBoxBuyDialog>(); }));
    // Three quick presses must buy one box. The balance further down proves it: 30 - 10 is 20.
    for (int impatience = 0; impatience < 3; ++impatience) game.Opened<BlindBoxBuyDialog>()->BuyBtn->Invoke();
    ASSERT_TRUE(game.Until([&] { return game.Opened<OpenBlindBoxDialog>(); }));
    const auto tap = [&] {
        game.Frames(15);
        game.Opened<OpenBlindBoxDialog>()->Screen->Invoke();
    };
    tap(); // the lid
    EXPECT_TRUE(game.Until([&] { return game.Opened<OpenBlindBoxDialog>()->Result->IsActive(); }));
    tap();
    EXPECT_TRUE(game.Until([&] { return !game.Opened<OpenBlindBoxDialog>(); }));

    // Goes through the event system at the button's place on the screen, unlike Invoke, so the tap
    // takes the way of a real finger.
    const auto touch = [&] {
        const Float2 thumb = Elements::PlaceOf(game.Opened<BlindBoxBuyDialog>()->BuyBtn->Owner()).Center();
        EventSystem::Press(1, thumb);
        EventSystem::Release(1, thumb);
        game.Frames(6);
    };
    // These touches begin at 0, 6 and 12 frames after the dialog was seen to be gone, and none may
    // buy. After 15 quiet frames the next one does, which takes the diamonds from 20 to 10.
    for (int tapsOn = 0; tapsOn < 3; ++tapsOn) touch();
    EXPECT_EQ(game.Owned(CurrencyType::Diamond), 20) << "a thumb that taps on buys the next one";
    game.Frames(15);
    touch();
    EXPECT_EQ(game.Owned(CurrencyType::Diamond), 10);
}

} // namespace
} // namespace Dusktide
