/*
 * Checks what a player is paid for his absence, and how many material offers he may take a day.
 * ComeBack turns LastSaveTime into LeftAt, LeftAt is handed to Offer, and OfflineSince keeps an
 * unanswered offer for the next start. A claim first writes a promised sum to the save, and the
 * currency follows some frames later. Apart from the time zone test, absences are measured against
 * a fixed Now.
 */
#include "engine/core/TimeZone.h"
#include "engine/net/LoopbackServer.h"
#include "framework/ads/AdsComponent.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/net/ServerComponent.h"
#include "home/HomeGame.h"
#include "home/offers/MaterialRewardAdDialog.h"
#include "home/offers/OfflineRewardAdDialog.h"
#include "playerdata/save/PlayerSave.h"
#include "playerdata/save/SaveMigration.h"

namespace Dusktide {
namespace {

struct OfflineGame : HomeGame {
    const DateTime Now = *DateTime::From(2036, 7, 1, 20);

    OfflineGame() : HomeGame({MotherBaseAreaSwitchType::LeaderBuilding}) {
        Player().StatValueDic[StatType::BloodMaxLimit] = 1000;
        Player().StatValueDic[StatType::OfflineRewardMaxTime] = 120;
        Player().CompleteLevelDetailDic = {{26, {}}, {0, {}}};
        for (const CurrencyType currency : {CurrencyType::Blood, CurrencyType::Brain, CurrencyType::Money})
            Player().SetCurrencyValue(currency, 0);
    }
    // Offers a reward for an absence that ends at Now, and returns null when no dialog has opened
    // after five frames. An earlier unanswered offer can make the absence longer than the minutes
    // given here.
    OfflineRewardAdDialog* ComeBackAfter(double minutes) {
        OfflineRewardAdDialog::Offer(Now - TimeSpan::Minutes(minutes), Now);
        Frames(5);
        return Opened<OfflineRewardAdDialog>();
    }
};

TEST(OfflineReward, ComesAfterAnHourAndCountsUpToTheLimit) {
    OfflineGame game;
    EXPECT_FALSE(game.ComeBackAfter(59));
    const auto amounts = [](double hours) {
        std::vector<int64_t> counts;
        for (const auto& reward : OfflineRewardAdDialog::IncomeOf(TimeSpan::Hours(hours)))
            counts.push_back(reward.Count);
        return counts;
    };
    // An hour is worth 200 in the first entry, so 90 minutes give 300 and a doubled hour 400 in
    // the tests below.
    EXPECT_EQ(amounts(1)[0], 200);
    EXPECT_EQ(amounts(1)[2], 133);
    ASSERT_TRUE(game.ComeBackAfter(5000));
    EXPECT_EQ(game.Opened<OfflineRewardAdDialog>()->OfflineTime->Content, "02:00:00");
}

TEST(OfflineReward, IsGivenOnceHoweverOftenTheGameIsClosedBefore) {
    OfflineGame game;
    ASSERT_TRUE(game.ComeBackAfter(90));
    PlayerSave::SaveGame();
    ASSERT_TRUE(PlayerSave::IsSaved());
    game.Opened<OfflineRewardAdDialog>()->Dispose();
    game.Frames(2);

    // The game was closed without an answer, and begins again a minute after its last save.
    auto* dialog = game.ComeBackAfter(1);
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->OfflineTime->Content, "01:30:00");
    dialog->Claim->Invoke();
    // The first answer counts: 1.5 hours at 200 make 300, and the second button must add nothing
    // to the promised sum.
    dialog->DoubleClaim->Invoke();
    const auto saved = game.Saved();
    EXPECT_EQ(saved->PromisedCurrencies[CurrencyType::Blood], 300);
    EXPECT_TRUE(saved->OfflineSince.IsNever());
    game.Frames(60);
    EXPECT_FALSE(game.ComeBackAfter(1));
}

TEST(OfflineReward, WaitsForWhoeverLeavesAgainOrClosesTheGameBeforeHeIsWelcomed) {
    OfflineGame game;
    game.Player().LastSaveTime = game.Now - TimeSpan::Minutes(90);
    OfflineRewardAdDialog::ComeBack();
    // A second absence begins before the first was offered. ComeBack must keep the older LeftAt,
    // also through the save and load that follow.
    game.Player().LastSaveTime = game.Now;
    OfflineRewardAdDialog::ComeBack();
    PlayerSave::SaveGame();
    UserData::Load(game.Saved());
    OfflineRewardAdDialog::ComeBack();
    EXPECT_EQ(game.Player().LeftAt, game.Now - TimeSpan::Minutes(90));
}

TEST(OfflineReward, IsNotGivenAgainToWhoeverShutsHisLaptopOverIt) {
    OfflineGame game;
    DateTime& leftAt = game.Player().LeftAt;
    game.Player().LastSaveTime = game.Now - TimeSpan::Minutes(90);
    OfflineRewardAdDialog::ComeBack();
    // The exchange empties LeftAt while its value goes to Offer, so whatever stands in it
    // afterwards can come only from the later ComeBack.
    OfflineRewardAdDialog::Offer(std::exchange(leftAt, {}), game.Now);
    game.Frames(5);
    auto* dialog = game.Opened<OfflineRewardAdDialog>();
    ASSERT_TRUE(dialog);
    OfflineRewardAdDialog::ComeBack(); // nothing was saved: a laptop sleeps without a word
    dialog->Claim->Invoke();
    ASSERT_TRUE(game.Until([&] { return !game.Opened<OfflineRewardAdDialog>(); }));
    EXPECT_FALSE(OfflineRewardAdDialog::Offer(leftAt, game.Now).IsOpen);
}

TEST(OfflineReward, IsTheSameWhereverThePlayerFliesMeanwhile) {
    using KorvaneFramework::Runtime::BuildConfiguration;
    const BuildConfiguration before = BuildConfiguration::Instance();
    const LoopbackServer logic(
        [](const std::string&) { return LoopbackServer::Ok(std::to_string(std::time(nullptr))); });
    OfflineGame game;
    BuildConfiguration::SetInstance({.LogicDomain = logic.Address()});
    // With the list empty, the time comes from the local server that LogicDomain names.
    Game::Server->TimeServers.clear();
    Game::Server->SynchronizeWebTime();
    ASSERT_TRUE(game.Until([] { return Game::Server->HasSynchronizeWebTime(); }));
    BuildConfiguration::SetInstance(before);

    // The sign is the reverse of the usual one: AUCKLAND-13 is 13 hours ahead of UTC, HONOLULU+10
    // is 10 behind. A time kept in local hours would shift by 23 hours on the flight.
    const TimeZone zone("AUCKLAND-13");
    game.Player().LastSaveTime = DateTime::Now(); // as the game before did it
    MigrateSave(game.Player(), 21);
    const DateTime migrated = game.Player().LastSaveTime;
    PlayerSave::SaveGame();
    // The migrated time and the one SaveGame has just stamped must follow the same clock; a
    // leftover zone offset would show as 13 hours.
    EXPECT_LT(std::abs((game.Player().LastSaveTime - migrated).TotalMinutes()), 1);
    // The extra half minute keeps clear of a minute's edge, so the seconds this test takes do not
    // change the 01:30.
    game.Player().LastSaveTime = migrated - TimeSpan::Minutes(90.5);
    zone.Fly("HONOLULU+10");
    OfflineRewardAdDialog::ComeBack();
    OfflineRewardAdDialog::Offer();
    ASSERT_TRUE(game.Until([&] { return game.Opened<OfflineRewardAdDialog>(); }));
    EXPECT_EQ(game.Opened<OfflineRewardAdDialog>()->OfflineTime->Content.substr(0, 5), "01:30");
}

TEST(OfflineReward, ComesAgainAfterATimeServerWasWrong) {
    OfflineGame game;
    // Counted from 400 days ahead the absence would be negative, so the 90 minutes must be used
    // instead.
    game.Player().OfflineSince = game.Now + TimeSpan::Days(400);
    EXPECT_TRUE(game.ComeBackAfter(90));
}

TEST(OfflineReward, IsDoubledForAFilm) {
    OfflineGame game;
    Game::Ads->RemoveAds(); // then nobody has to see it
    ASSERT_TRUE(game.ComeBackAfter(60));
    game.Opened<OfflineRewardAdDialog>()->DoubleClaim->Invoke();
    EXPECT_EQ(game.Saved()->PromisedCurrencies[CurrencyType::Blood], 400);
    EXPECT_TRUE(game.Until([&] { return game.Player().GetCurrencyValue(CurrencyType::Blood) >= 400; }));
}

TEST(MaterialOffer, CanBeTakenSoManyTimesADay) {
    OfflineGame game;
    DailyReset& today = game.Player().UserWorld.DailyReset;
    today.StartDay(game.Now);
    Game::Ads->RemoveAds();
    const auto take = [&](bool isPlayed) {
        Dialog::OpenDialog<MaterialRewardAdDialog>(CurrencyReward{CurrencyType::Money, 100});
        ASSERT_TRUE(game.Until([&] { return game.Opened<MaterialRewardAdDialog>(); }));
        const auto& dialog = *game.Opened<MaterialRewardAdDialog>();
        (isPlayed ? dialog.Play : dialog.Refuse)->Invoke();
    };
    take(false);
    EXPECT_EQ(today.GetMaterialAdsRemainingTime(CurrencyType::Money), 5);
    take(true);
    EXPECT_EQ(today.GetMaterialAdsRemainingTime(CurrencyType::Money), 4);
    EXPECT_TRUE(game.Until([&] { return game.Player().GetCurrencyValue(CurrencyType::Money) == 100; }));
    // Now is 20:00, so three hours later it is still the same day and 4 remain; five hours later
    // it is 01:00 and all 5 are back.
    today.StartDay(game.Now + TimeSpan::Hours(3));
    EXPECT_EQ(today.GetMaterialAdsRemainingTime(CurrencyType::Money), 4);
    today.StartDay(game.Now + TimeSpan::Hours(5));
    EXPECT_EQ(today.GetMaterialAdsRemainingTime(CurrencyType::Money), 5);
}

} // namespace
} // namespace Dusktide
