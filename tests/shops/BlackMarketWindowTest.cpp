/*
 * Buys from the black market and checks the money, the goods and the stock that remain, then how
 * the window lists its wares. MarketGame empties the market of the current player and sets a known
 * discount and balance. Article adds goods, OfferOf turns them into an offer, and Buy settles it.
 */
#include "home/HomeGame.h"
#include "shops/BuyProductDialog.h"
#include "shops/market/BlackMarketBuildingWindow.h"

namespace Dusktide {
namespace {

struct MarketGame : HomeGame {
    // A reference into the player's own world, so whatever the tests put here is also in the save.
    BlackMarket& Market = Player().UserWorld.BlackMarket;

    MarketGame() : HomeGame({}) {
        Market = {};
        Market.IsShow = true;
        Market.Discount = 0.75f;
        Player().SetCurrencyValue(CurrencyType::Money, 1000);
    }
    std::shared_ptr<MarketItem> Article(int item, int64_t left, int64_t price) const {
        const auto article = std::make_shared<MarketGeneralItem>();
        article->ItemId = item;
        article->BuyLimit = left;
        article->Price = price;
        article->CostCurrencyType = CurrencyType::Money;
        // The market and the caller share one object. A purchase that lowers BuyLimit is therefore
        // seen through both.
        Market.Supplies.push_back(article);
        return article;
    }
};

TEST(BlackMarketWindow, GoodsPriceAndStockAreInOneSave) {
    constexpr int tissue = 51;
    MarketGame game;
    const auto article = game.Article(tissue, 40, 33);
    const Offer offer = BlackMarketBuildingWindow::OfferOf(article);
    // 33 * 0.75 is 24.75, rounded to 25.
    EXPECT_EQ(offer.Price(1), 25);
    ASSERT_EQ(Buy(offer, 4), Purchase::Done);
    const auto saved = game.Saved();
    // The total is rounded, not the single piece: 4 * 33 * 0.75 is 99, which leaves 901. Four
    // times 25 would have left 900.
    EXPECT_EQ(saved->GetCurrencyValue(CurrencyType::Money), 901);
    EXPECT_EQ(saved->PromisedCurrencies[CurrencyType::BiologicalMaterial], 4);
    EXPECT_EQ(saved->UserWorld.BlackMarket.Supplies.at(0)->BuyLimit, 36);
}

TEST(BlackMarketWindow, WhoeverBuysSomethingUpMakesTheRestDearer) {
    constexpr int bottle = 50;
    MarketGame game;
    const auto article = game.Article(bottle, 2, 40);
    EXPECT_EQ(Buy(BlackMarketBuildingWindow::OfferOf(article), 3), Purchase::TooMany);
    EXPECT_EQ(Buy(BlackMarketBuildingWindow::OfferOf(article), 2), Purchase::Done);
    // Buying the last two pieces lifts the factor on the price above the 0.75 it started with.
    EXPECT_GT(game.Market.Discount, 0.76f);
    EXPECT_EQ(Buy(BlackMarketBuildingWindow::OfferOf(article), 1), Purchase::TooMany);
    // So close to the full price, the next rise must stop at 1, or goods would cost more than
    // their list price.
    game.Market.Discount = 0.99f;
    EXPECT_EQ(Buy(BlackMarketBuildingWindow::OfferOf(game.Article(bottle, 1, 40)), 1), Purchase::Done);
    EXPECT_LE(game.Market.Discount, 1);
}

TEST(BlackMarketWindow, SellsOnlyOneOfAKindToTheSamePlayer) {
    constexpr int whistle = 10;
    MarketGame game;
    const auto article = game.Article(whistle, 1, 40);
    game.Player().ClaimItem(whistle, 1);
    // One piece is in stock and the money would do, but the player already has a whistle, so
    // nothing is paid.
    EXPECT_EQ(Buy(BlackMarketBuildingWindow::OfferOf(article), 1), Purchase::TooMany);
    EXPECT_EQ(game.Player().GetCurrencyValue(CurrencyType::Money), 1000);
}

TEST(BlackMarketWindow, LeavesOutWhatTheGameNoLongerKnowsAndTakesItsSheetAlong) {
    constexpr int bottle = 50, unknown = 99999;
    MarketGame game;
    game.Article(unknown, 1, 40);
    game.Article(bottle, 1, 40);
    BlackMarketBuildingWindow* window = nullptr;
    Windows::OpenWindowsAsync<BlackMarketBuildingWindow>([&](auto& opened) { window = &opened; });
    ASSERT_TRUE(game.Until([&] { return window; }));
    // The unknown item gets no card. Child 0 is the pattern, which makes the bottle child 1.
    EXPECT_EQ(window->Slot->Parent()->Children().size(), 2u) << "the pattern and the bottle";

    window->Slot->Parent()->Children()[1]->Find<Button>("Card")->Invoke();
    ASSERT_TRUE(Dialog::IsOneLoading());
    // The sheet is still loading here. Thirty frames give it time to turn up if closing the window
    // had not stopped it.
    Windows::CloseWindows<BlackMarketBuildingWindow>();
    game.Frames(30);
    EXPECT_FALSE(FindInScene<BuyProductDialog>()) << "nobody sells any more";
}

} // namespace
} // namespace Dusktide
