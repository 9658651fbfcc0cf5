/*
 * Lets the black market roll for its visits and checks its chances, its stock and whether the
 * player can use what it offers. One call of HandleBlackMarket stands for one night. The tests of
 * the stock take a new market each time, because its first visit is certain and so there is always
 * something to look at.
 */
#include "playerdata/TestPlayer.h"
#include "tables/ConfigComponent.h"
#include "tables/player/ItemDatabase.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(BlackMarket, ComesForSureAtFirstAndEverLikelierAfterwards) {
    NewPlayer();
    BlackMarket market;
    market.HandleBlackMarket();
    EXPECT_TRUE(market.IsShow);
    market.HandleBlackMarket();
    EXPECT_FALSE(market.IsShow) << "never twice in a row";
    EXPECT_TRUE(market.Supplies.empty() && market.Goods.empty());
    // After a visit the chance starts again at 20 and gains 10 for each night without one: 20, 30,
    // 40 and so on. The bound of 110 ends the test if the market stays away for good.
    for (int expected = 20; !market.IsShow; expected += 10) {
        ASSERT_EQ(market.NextProbability, expected);
        ASSERT_LE(expected, 110);
        market.HandleBlackMarket();
    }
}

TEST(BlackMarket, AlwaysHasBothMaterialsAndFourGoods) {
    NewPlayer();
    const auto& items = *ConfigComponent::Get<ItemDatabase>();
    // The stock is drawn by chance, so a single night would prove little.
    for (int night = 0; night < 50; ++night) {
        BlackMarket market;
        market.HandleBlackMarket();
        EXPECT_EQ(market.Supplies.size(), 4u);
        EXPECT_EQ(market.Goods.size(), 4u);
        EXPECT_GE(market.Discount, 0.6f);
        std::set<CurrencyType> exchanged;
        int blueprints = 0;
        for (const auto* shelf : {&market.Supplies, &market.Goods})
            for (const auto& article : *shelf) {
                const ItemConfig* item = items.FindItemConfig(article->ItemId);
                ASSERT_TRUE(item);
                // The comparison adds 0 or 1, which counts the blueprints of both shelves
                // together.
                blueprints += item->Type == ItemType::Blueprint;
                EXPECT_TRUE(std::holds_alternative<CurrencyType>(article->Payment())) << "he knows nobody yet";
                // The cast gives null for other kinds of items, and these are passed over.
                if (const auto* exchange = dynamic_cast<const MaterialExchangeItemConfig*>(item))
                    exchanged.insert(exchange->ExchangeCurrencyType);
            }
        EXPECT_TRUE(exchanged.contains(CurrencyType::BiologicalMaterial));
        EXPECT_TRUE(exchanged.contains(CurrencyType::BuildingMaterial));
        EXPECT_LE(blueprints, 1);
    }
    const int64_t stock = ConfigComponent::Get<MarketDatabase>()->MarketItemConfigs[0]->BuyLimit;
    EXPECT_GT(stock, 0) << "what was offered has lowered the table itself";
}

TEST(BlackMarket, LeavesAshoreWhatIsOfNoMoreUseToThePlayer) {
    UserData& player = NewPlayer();
    constexpr int higherThanAny = 99;
    for (const auto type : EnumValues<MotherBaseBuildingType>())
        player.MotherBaseBuildingLevelDic[type] = higherThanAny;
    const auto& items = *ConfigComponent::Get<ItemDatabase>();
    for (const auto& item : items.ItemConfigs) player.ClaimItem(item->Id, 1);
    // By now the buildings stand above any level, one of each item is owned and each person has an
    // entry. The eight places must be filled from what is still of use.
    for (const auto person : EnumValues<DrawIdeaPerson>()) player.DrawIdeaFragments[person] = 0;
    for (int night = 0; night < 20; ++night) {
        BlackMarket market;
        market.HandleBlackMarket();
        EXPECT_EQ(market.Supplies.size(), 4u);
        EXPECT_EQ(market.Goods.size(), 4u);
        for (const auto* shelf : {&market.Supplies, &market.Goods})
            for (const auto& article : *shelf) {
                // One of each item was claimed above, so an article marked Only would be one the
                // player has already.
                EXPECT_FALSE(items.FindItemConfig(article->ItemId)->Only);
                EXPECT_NE(article->ItemId, Constant::BuildingUpgradeApplyId);
            }
    }
}

} // namespace
} // namespace Dusktide
