/*
 * Checks Buy, the purchase that the shops share, and the sheet that asks for the number of pieces.
 * ShopGame holds an Offer whose stock is a plain counter, reached through the callbacks Left and
 * OnBuy. The tests change price, goods or payment and look at the result of Buy, at the balances
 * and at the counter; after a refusal these must be as before.
 */
#include "levels/LevelGame.h"
#include "levels/hud/Main.h"
#include "shops/BuyProductDialog.h"
#include "shops/ProductRewardDialog.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {
namespace {

struct ShopGame : LevelGame {
    int Stock = 3;
    Offer Article;

    ShopGame() {
        // The dialogs are looked up below the HUD, so it has to be there before a test goes on.
        EXPECT_TRUE(Until([] { return Game::MainHUD; }));
        Player().SetCurrencyValue(CurrencyType::Diamond, 100);
        Player().SetCurrencyValue(CurrencyType::Blood, 0);
        // Far below the 70 that a purchase brings, to show that bought goods may exceed the limit.
        // Without growth per second the amount stays exact while frames pass.
        Player().GetCurrency(CurrencyType::Blood).MaxLimitValue = 10;
        Player().BloodIncreasePerSecond = 0;
        Article.UnitPrice = 10;
        Article.Goods = {{GoalReward::GetGoalReward(CurrencyType::Blood, 70)}, {{GoalRewardType::Item, 50}, 2}};
        // Both callbacks point back at this object. Copies of the offer thus share one stock, and
        // must not be used after the game is gone.
        Article.Left = [this] { return Stock; };
        Article.OnBuy = [this](int64_t pieces) { Stock -= static_cast<int>(pieces); };
    }
    static double Has(CurrencyType type) { return Player().GetCurrencyValue(type); }
    template <class T> static T* Opened() { return Game::HUD->Owner().GetInChildren<T>(); }
};

TEST(Purchase, PriceGoodsAndStockAreInOneSave) {
    ShopGame game;
    for (const Delivery delivery : {Delivery::Sheet, Delivery::Field}) {
        game.Article.Delivery = delivery;
        ASSERT_EQ(Buy(game.Article, 1), Purchase::Done);
        // The game ends here.
        UserData::Load(game.Saved());
        // The second round goes on from the reloaded save of the first: diamonds go 90, 80, blood
        // 70, 140, item 50 2, 4 and stock 2, 1.
        const int times = delivery == Delivery::Sheet ? 1 : 2;
        EXPECT_EQ(game.Has(CurrencyType::Diamond), 100 - 10 * times);
        EXPECT_EQ(game.Has(CurrencyType::Blood), 70 * times) << "what is paid for knows no limit";
        EXPECT_EQ(game.Player().GetItemCount(50), 2 * times);
        EXPECT_EQ(game.Stock, 3 - times);
    }
    game.Frames(5); // icons are on their way
}

TEST(Purchase, TakesNothingForWhatItCantGive) {
    ShopGame game;
    for (const int64_t pieces : {int64_t{0}, int64_t{-1}, int64_t{4}})
        EXPECT_EQ(Buy(game.Article, pieces), Purchase::TooMany) << pieces;
    // With both numbers negative, a mere comparison with the stock is not enough to be sure of a
    // refusal.
    game.Stock = -2; // the table has been lowered meanwhile
    EXPECT_EQ(Buy(game.Article, -1), Purchase::TooMany);
    game.Stock = 3;
    // One piece at 51 could be paid from 100 diamonds, but two cost 102. The stock of 3 is no
    // obstacle, so the price decides.
    game.Article.UnitPrice = 51;
    EXPECT_EQ(Buy(game.Article, 2), Purchase::TooExpensive);
    // In turn a zombie that the player has from the start, an item of which one is enough, and an
    // id the game doesn't know.
    for (const GoalReward& owned : {GoalReward{GoalRewardType::UnlockZombie, Constant::DefaultZombieUnitId},
                                    GoalReward{GoalRewardType::Item, 10}, GoalReward{GoalRewardType::Item, 99999}}) {
        game.Player().ClaimItem(10, 1);
        game.Article.Goods = {{owned}};
        EXPECT_EQ(Buy(game.Article, 1), Purchase::TooMany);
    }
    EXPECT_EQ(game.Has(CurrencyType::Diamond), 100);
    EXPECT_EQ(game.Stock, 3);
}

TEST(Purchase, OfCoffeeEndsWithTheLastFloorThatIsLeftToBuild) {
    ShopGame game;
    game.Article.Goods = {{{GoalRewardType::Item, Constant::BuildingUpgradeApplyId}}};
    for (const auto& [type, building] : ConfigComponent::Get<MotherBaseBuildingDatabase>()->Tables)
        if (!building.UpgradeConfigs.empty())
            game.Player().MotherBaseBuildingLevelDic[type] = building.UpgradeConfigs.back().Level;
    // All buildings stand at their last level except this one, which has a single step to go.
    --game.Player().MotherBaseBuildingLevelDic[MotherBaseBuildingType::Blood];
    EXPECT_EQ(Buy(game.Article, 1), Purchase::Done);
    // The piece bought just before already counts for that last step, though nothing has been
    // built with it yet.
    EXPECT_EQ(Buy(game.Article, 1), Purchase::TooMany);
    game.Article.Goods.push_back({GoalReward::GetGoalReward(CurrencyType::Blood, 70)});
    // With blood beside it the offer still has something to give, so the limit on the item alone
    // no longer stops it.
    EXPECT_EQ(Buy(game.Article, 1), Purchase::Done) << "a pack";
}

TEST(Purchase, IsRoundedForThePriceAndDownForTheGoods) {
    const auto price = [](int64_t unit, float discount, int64_t pieces) {
        return Offer{.UnitPrice = unit, .Discount = discount}.Price(pieces);
    };
    EXPECT_EQ(price(40, 0.75f, 3), 90);
    // 24.75 becomes 25, and below 7.5 becomes 8. For goods 2.5 * 3 is 7.5 too, but gives 7.
    EXPECT_EQ(price(33, 0.75f, 1), 25);
    EXPECT_EQ(price(10, 0.75f, 1), 8);
    EXPECT_EQ((Good{{}, 2.5f}).Times(3), 7);
}

TEST(Purchase, CanBePaidWithSomebodysFragments) {
    ShopGame game;
    game.Article.Payment = {DrawIdeaPerson::Witch};
    EXPECT_EQ(Buy(game.Article, 1), Purchase::TooExpensive);
    // The unit price of 10 now counts in fragments: two pieces take 20 of 25.
    game.Player().DrawIdeaFragments[DrawIdeaPerson::Witch] = 25;
    EXPECT_EQ(Buy(game.Article, 2), Purchase::Done);
    EXPECT_EQ(game.Player().DrawIdeaFragments[DrawIdeaPerson::Witch], 5);
}

TEST(BuyProductDialog, SellsAsManyAsItShows) {
    ShopGame game;
    game.Article.Payment = {CurrencyType::Diamond};
    Dialog::OpenDialog<BuyProductDialog>(game.Article);
    ASSERT_TRUE(game.Until([&] { return game.Opened<BuyProductDialog>(); }));
    // Turns empty when the dialog is destroyed, which the last line of the test waits for.
    const Ref<BuyProductDialog> sheet = game.Opened<BuyProductDialog>();
    const auto type = [&](const char* text) {
        sheet->BuyCountInputField->SetText(text);
        // Setting the text alone is not the end of typing, so the event is raised by hand. The
        // answer is the cost on display.
        sheet->BuyCountInputField->Ended.Raise(text);
        return sheet->Cost->Content;
    };
    // Nought is raised to one piece, 77 is cut to the stock of 3, and an empty field keeps the 3
    // from before.
    EXPECT_EQ(type("0"), "10");
    EXPECT_EQ(type("77"), "30");
    EXPECT_EQ(type(""), "30");
    sheet->Sub->Invoke();
    // One less than 3 is 2 pieces for 20 diamonds, which leaves 80 of 100.
    EXPECT_EQ(sheet->BalanceAfter->Content, "80");
    sheet->Buy->Invoke();
    EXPECT_EQ(game.Has(CurrencyType::Diamond), 80);
    EXPECT_TRUE(game.Until([&] { return game.Opened<ProductRewardDialog>() && !sheet; }));
}

} // namespace
} // namespace Dusktide
