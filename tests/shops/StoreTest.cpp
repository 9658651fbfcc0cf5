/*
 * Opens the store on the player's phone and checks the offers of the day, the count of what is
 * left and the fate of a sheet that is still loading. StoreApp waits until the panel exists and
 * gives the player 100 diamonds. Some tests buy straight through an offer, others press the
 * buttons, and both read the result from the player.
 */
#include "levels/LevelGame.h"
#include "levels/hud/Main.h"
#include "shops/BuyProductDialog.h"
#include "shops/StoreOffers.h"
#include "shops/StorePanel.h"
#include "story/phone/SmartPhoneWindow.h"
#include "tables/ConfigComponent.h"
#include "tables/player/StoreDatabase.h"

namespace Dusktide {
namespace {

struct StoreApp : LevelGame {
    Ref<StorePanel> Panel;

    StoreApp() {
        EXPECT_TRUE(Until([] { return Game::MainHUD; }));
        Player().PlayerName = "Grue";
        Player().SetCurrencyValue(CurrencyType::Diamond, 100);
        Open();
    }
    void Open() {
        SmartPhoneWindow::OpenApplication<StorePanel>([this](StorePanel& panel) { Panel = &panel; });
        // The application opens later and reports through the callback, so Panel is empty until
        // then.
        EXPECT_TRUE(Until([this] { return static_cast<bool>(Panel); }));
    }
};

TEST(Store, SupplyOfTheDayIsCheaperOnceAndCountedApart) {
    StoreApp game;
    StoreDatabase& table = const_cast<StoreDatabase&>(*ConfigComponent::Get<StoreDatabase>());
    // The table is shared by the whole program. A shared_ptr runs its deleter even for a null
    // pointer, so the copy goes back however the test is left, also through a failed ASSERT.
    const std::shared_ptr<void> restore(nullptr, [&table, kept = table](void*) { table = kept; });
    for (GeneralProductConfig& supply : table.SuppliesProdcuts) supply.Cost.Count = 10;
    const auto offers = DailySurprises();
    ASSERT_EQ(offers.size(), 4u);
    EXPECT_EQ(offers[1]->Price(1), 8);
    EXPECT_EQ(offers[1]->Most(), 1);
    EXPECT_EQ(Buy(*offers[1], 1), Purchase::Done);
    EXPECT_EQ(DailySurprises()[1]->Name, offers[1]->Name) << "the same for the whole day";
    // The piece bought at the daily price is used up, while the same goods in the ordinary supply
    // keep their full BuyLimit.
    EXPECT_EQ(DailySurprises()[1]->Most(), 0);
    for (const GeneralProductConfig& supply : table.SuppliesProdcuts)
        EXPECT_EQ(StoreOffer(supply).Most(), supply.BuyLimit);

    table.SuppliesProdcuts.clear();
    table.LimitedTimeSpecialPriceProdcuts.clear();
    // The day's choice is still on record, but its rows are gone, so the entries come back null.
    // Once the record is emptied, a new choice has one entry.
    for (const auto& offer : DailySurprises()) EXPECT_FALSE(offer);
    game.Player().UserWorld.DailyReset = {};
    EXPECT_EQ(DailySurprises().size(), 1u);
    game.Panel->Show();
    EXPECT_FALSE(game.Panel->DailySurpriseItems[0]->Owner().IsActive());
}

TEST(Store, CountsWhatIsLeftTodayAndSaysWhenItIsOut) {
    StoreApp game;
    game.Panel->GiftPack->Invoke();
    auto* pack = game.Panel->ProductListPanel->ScrollRect->Content()->Owner().GetInChildren<StoreItem>();
    pack->Get<Button>()->Invoke();
    // Serves as the condition to wait for and as the way to the sheet.
    const auto sheet = [&] { return game.Panel->Owner().Parent()->GetInChildren<BuyProductDialog>(); };
    ASSERT_TRUE(game.Until(sheet));
    sheet()->Buy->Invoke();
    EXPECT_TRUE(pack->SoldOut->IsActive());
    EXPECT_EQ(game.Player().GetCurrencyValue(CurrencyType::Diamond), 70);
    UserData::Load(game.Saved());
    // Asked again after the reload, so the count must have been in the save along with the 30
    // diamonds paid.
    EXPECT_EQ(pack->Value.Most(), 0);
}

// On a slow phone the sheet came when the shop had gone, and the game crashed with the purchase.
TEST(Store, TakesTheSheetThatIsStillLoadingAlong) {
    StoreApp game;
    game.Panel->DailySurpriseItems[1]->Get<Button>()->Invoke();
    ASSERT_TRUE(Dialog::IsOneLoading());
    Windows::Active<SmartPhoneWindow>()->HomeButton->Invoke();
    game.Frames(30);
    EXPECT_FALSE(FindInScene<BuyProductDialog>());
    // The loading must be over as well, not just without a result.
    EXPECT_FALSE(Dialog::IsOneLoading());
}

} // namespace
} // namespace Dusktide
