/*
 * Follows currency that is promised to the player, flies over the screen as pick-ups and is then
 * paid. The promise is made first and leaves the balance as it is; arrival, the loss of the
 * object, a load or CollectAll turns it into money. Whichever comes first, the sum must be paid
 * once. Field sets up one such flight of 31 Money, and Gained() compares the balance with that
 * before the promise.
 */
#include "levels/hud/CurrencyDrop.h"

#include "engine/reflect/Graph.h"
#include "engine/scene/Frames.h"
#include "engine/ui/Image.h"
#include "playerdata/TestPlayer.h"

#include <gtest/gtest.h>

#include <numeric>

namespace Dusktide {
namespace {

TEST(CurrencyDrop, SplitsIntoPickUpsThatAddUpExactly) {
    const struct {
        int64_t Count;
        size_t PickUps;
        double First;
    } cases[] = {{5, 1, 5}, {25, 2, 12.5}, {1000, 25, 40}, {19, 1, 19}};
    // The cases fit one pick-up for each full ten, but at least one and no more than 25: 19 gives
    // one, 25 gives two of 12.5, and 1000 gives 25 of 40.
    for (const auto& [count, pickUps, first] : cases) {
        const std::vector<double> shares = CurrencyDrop::Shares(count);
        ASSERT_EQ(shares.size(), pickUps) << count;
        EXPECT_EQ(shares.front(), first) << count;
    }
    for (const int64_t count : {31, 77, 123457}) { // don't split evenly
        const std::vector<double> shares = CurrencyDrop::Shares(count);
        // Compared exactly and not nearly, since a rounding error in the shares would stay in the
        // player's balance.
        EXPECT_EQ(std::accumulate(shares.begin(), shares.end(), 0.0), static_cast<double>(count));
    }
    EXPECT_TRUE(CurrencyDrop::Shares(0).empty());
    EXPECT_TRUE(CurrencyDrop::Shares(-7).empty());
}

struct Field : TestScene {
    UserData& Player = NewPlayer();
    // Members are initialised in this order, so the balance is read before the constructor
    // promises anything.
    double Before = Player.GetCurrency(CurrencyType::Money).Value;
    Ref<CurrencyDrop> Drop;

    Field() {
        Object& object = Top.AddChild("Drop");
        Object& pickUp = object.AddChild("PickUp");
        pickUp.Add<Image>();
        pickUp.AddChild("Active").Add<Image>();
        pickUp.SetActive(false);
        Drop = &object.Add<CurrencyDrop>();
        Drop->PickUp = &pickUp.Add<CurrencyDropParticle>();
        Player.PromiseCurrency(CurrencyType::Money, 31);
        Drop->Create(CurrencyType::Money, 31);
    }
    double Gained() const { return Player.GetCurrency(CurrencyType::Money).Value - Before; }
};

TEST(CurrencyDrop, ArrivesByItselfAfterAWhile) {
    Field field;
    RunFrames(32);
    EXPECT_EQ(field.Gained(), 0);
    RunFrames(32 * 2);
    EXPECT_EQ(field.Gained(), 31);
    EXPECT_FALSE(field.Drop);
}

TEST(CurrencyDrop, IsNotLostWithItsLevelNorBeforeASave) {
    Field field;
    RunFrames(10);
    field.Drop->Owner().Destroy();
    RunFrames();
    EXPECT_EQ(field.Gained(), 31);

    Field later;
    auto saved = ReadGraph<UserData>(WriteGraph(later.Player));
    UserData::Load(std::move(saved)); // the game was closed while it flew
    // Read from Instance(), because Gained() is bound to the player from before the load.
    EXPECT_EQ(UserData::Instance().GetCurrency(CurrencyType::Money).Value - later.Before, 31);
    later.Drop->Owner().Destroy();

    Field next;
    CurrencyDrop::CollectAll();
    EXPECT_EQ(next.Gained(), 31);
    // Long enough for the flight to end by itself, which must not pay the 31 again.
    RunFrames(32 * 4);
    EXPECT_EQ(next.Gained(), 31);
}

} // namespace
} // namespace Dusktide
