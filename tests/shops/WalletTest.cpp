/*
 * Covers the wallet on the phone: the attendance calendar, the exchange of currencies and the gift
 * for reservations. The rules for days are first tried on a bare Wallet with dates handed in, so
 * no clock is involved. WalletApp then opens the panel for claims and buttons. Several tests
 * reload the save or read from it, because a reward and the note that it was claimed must not be
 * parted when the game closes.
 */
#include "framework/build/ChannelSetting.h"
#include "home/HomeGame.h"
#include "shops/ReservationRewardDialog.h"
#include "shops/WalletPanel.h"
#include "story/phone/SmartPhoneWindow.h"
#include "tables/ConfigComponent.h"
#include "tables/player/WalletDatabase.h"
#include "ui/TipDialog.h"

namespace Dusktide {
namespace {

// Noon of the given day. The result of From is dereferenced unchecked, so the date has to exist.
DateTime Day(int year, int month, int day) { return *DateTime::From(year, month, day, 12); }

TEST(Wallet, OffersTheNextDayOncePerDayHoweverLongThePlayerWasAway) {
    Wallet wallet;
    wallet.LastDay = 2;
    wallet.LastAttendanceTime = Day(2030, 12, 30);
    EXPECT_FALSE(wallet.CanClaim(3, Day(2030, 12, 30)));
    EXPECT_FALSE(wallet.CanClaim(3, Day(2030, 12, 29))) << "the clock has been put back";
    // Missed days cost nothing: day 3 is still next after the gap and the turn of the year. Day 4
    // can't be claimed before it.
    EXPECT_TRUE(wallet.CanClaim(3, Day(2031, 1, 2)));
    EXPECT_FALSE(wallet.CanClaim(4, Day(2031, 1, 2)));

    wallet.LastDay = 7;
    wallet.UpdateData(Day(2030, 12, 30));
    // After the seventh day the calendar stays full for the rest of that date. The next date sets
    // it back to 0, marks the beginner's round as complete and makes one notification.
    EXPECT_EQ(wallet.LastDay, 7);
    EXPECT_EQ(wallet.NotificationCount(), 0);
    wallet.UpdateData(Day(2031, 1, 1));
    EXPECT_EQ(wallet.LastDay, 0);
    EXPECT_TRUE(wallet.HasCompleteBeginnerAttendance);
    EXPECT_EQ(wallet.NotificationCount(), 1);
}

struct WalletApp : HomeGame {
    Ref<WalletPanel> Panel;

    WalletApp() : HomeGame({}) {
        Player().PlayerName = "Grue";
        SmartPhoneWindow::OpenApplication<WalletPanel>([this](WalletPanel& panel) { Panel = &panel; });
        EXPECT_TRUE(Until([this] { return static_cast<bool>(Panel); }));
    }
    static double SavedCurrency(CurrencyType type) {
        const auto player = Saved();
        // Goods may lie in the save as a promise that has not yet been added to the balance, so
        // both parts are summed.
        return player->GetCurrencyValue(type) + player->PromisedCurrencies[type];
    }
};

TEST(Attendance, IsInTheSameSaveAsWhatItBrings) {
    WalletApp game;
    // A limit of 10 against a reward of 200 shows that attendance isn't cut by it.
    game.Player().GetCurrency(CurrencyType::Money).MaxLimitValue = 10;
    const AttendanceRewardConfig& day = ConfigComponent::Get<WalletDatabase>()->BeginnerAttendanceRewardConfigs[0];
    // Day 2 is refused while day 1 is open, and again further down because the date is still the
    // same.
    EXPECT_FALSE(AttendanceDayItem::Claim(day, 2, Day(2031, 1, 1)));
    EXPECT_TRUE(AttendanceDayItem::Claim(day, 1, Day(2031, 1, 1)));
    UserData::Load(game.Saved()); // the game was closed here
    EXPECT_FALSE(AttendanceDayItem::Claim(day, 1, Day(2031, 1, 1)));
    EXPECT_FALSE(AttendanceDayItem::Claim(day, 2, Day(2031, 1, 1)));
    EXPECT_EQ(game.Player().GetCurrencyValue(CurrencyType::Money), 200);

    // The second helping of the same day works once and brings another 200. That, too, must
    // survive the reload.
    EXPECT_TRUE(AttendanceDayItem::ClaimAgain(day));
    UserData::Load(game.Saved());
    EXPECT_FALSE(AttendanceDayItem::ClaimAgain(day));
    EXPECT_EQ(game.Player().GetCurrencyValue(CurrencyType::Money), 400);
}

TEST(Attendance, AsksForTheTimeWhenNobodyKnowsIt) {
    WalletApp game;
    game.Panel->Attendance->Invoke();
    game.Panel->AttendancePanel->AttendanceDayItems[0]->ClaimButton->Invoke();
    ASSERT_TRUE(game.Until([&] { return game.Opened<TipDialog>(); }));
    // Without a known time the button leads to a message, and the day must not be marked as
    // claimed.
    EXPECT_EQ(game.Player().UserWorld.Wallet.LastDay, 0);
}

TEST(Attendance, ACalendarThatLiesOpenNoticesTheNextDay) {
    WalletApp game;
    Wallet& wallet = game.Player().UserWorld.Wallet;
    wallet.LastDay = 7;
    wallet.LastAttendanceTime = Day(2031, 1, 1);
    game.Panel->Attendance->Invoke();
    // Held by reference across the change of day: the item that is already on the screen has to be
    // refreshed.
    const AttendanceDayItem& first = *game.Panel->AttendancePanel->AttendanceDayItems[0];
    EXPECT_TRUE(first.AlreadyClaim->IsActive());
    wallet.UpdateData(Day(2031, 1, 2)); // as at midnight
    // The open panel has had no call of its own about the new day. It must notice within the one
    // frame that follows.
    game.Player().UserWorld.DailyReset.LastResetTime = Day(2031, 1, 2);
    game.Frames(1);
    EXPECT_FALSE(first.AlreadyClaim->IsActive());
    // LastDay went from 7 to 0, which ends the beginner's round, so the first item now shows the
    // first row of the repeating one.
    EXPECT_EQ(first.Value.Name, ConfigComponent::Get<WalletDatabase>()->LoopAttendanceRewardConfigs[0].Name);
}

TEST(Exchange, HasNoLimit) {
    WalletApp game;
    game.Player().SetCurrencyValue(CurrencyType::Diamond, 1000);
    game.Panel->Exchange->Invoke();
    const auto& first = *game.Panel->ExchangePanel->ScrollRect->Content()->Owner().GetInChildren<StoreItem>();
    EXPECT_EQ(Buy(first.Value, 100), Purchase::Done);
    // 100 pieces bring 400 money each and cost 5 diamonds each, so 500 of the 1000 are left.
    EXPECT_EQ(game.SavedCurrency(CurrencyType::Money), 40000);
    EXPECT_EQ(game.SavedCurrency(CurrencyType::Diamond), 500);
}

TEST(ReservationReward, IsForThoseWhoCouldAskForItAndOnlyOnce) {
    WalletApp game;
    // The channel is one setting for the whole program, so it is kept here and put back at the
    // end.
    const auto channel = KorvaneBuild::Runtime::ChannelSetting::Instance();
    game.Player().ConstructionComplete(MotherBaseBuildingType::Blood);
    const auto isOffered = [&] {
        ReservationRewardDialog::Offer();
        game.Frames(5);
        return game.Opened<ReservationRewardDialog>() != nullptr;
    };
    // The building is there, but the channel is not yet the one that the gift is meant for.
    EXPECT_FALSE(isOffered());
    KorvaneBuild::Runtime::ChannelSetting::SetInstance({{.Name = "KorvaneAndroid"}});
    ASSERT_TRUE(isOffered());
    auto* claim = game.Opened<ReservationRewardDialog>()->Owner().Find<Button>("Dialog/Claim");
    claim->Invoke();
    // A second press before the dialog has gone must not pay again: 666 stays 666.
    claim->Invoke();
    EXPECT_EQ(game.SavedCurrency(CurrencyType::Money), 666);
    EXPECT_TRUE(game.Player().HasUnlockZombie(10017));
    game.Frames(5);
    // The dialog had five frames to close, so this asks whether a new offer appears after the
    // claim.
    EXPECT_FALSE(isOffered());
    KorvaneBuild::Runtime::ChannelSetting::SetInstance(channel);
}

TEST(ReservationReward, ComesOnTheEveningOfTheFirstBuilding) {
    const HomeGame game({MotherBaseAreaSwitchType::LeaderBuilding});
    const auto channel = KorvaneBuild::Runtime::ChannelSetting::Instance();
    KorvaneBuild::Runtime::ChannelSetting::SetInstance({{.Name = "KorvaneAndroid"}});
    game.Player().ConstructionComplete(MotherBaseBuildingType::Blood);
    // Nobody calls Offer here. Completing the building must be enough for the running home scene
    // to bring up the dialog by itself.
    EXPECT_TRUE(game.Until([] { return HomeGame::Opened<ReservationRewardDialog>() != nullptr; }));
    KorvaneBuild::Runtime::ChannelSetting::SetInstance(channel);
}

} // namespace
} // namespace Dusktide
