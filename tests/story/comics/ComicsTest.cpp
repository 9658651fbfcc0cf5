/*
 * Plays the challenge levels of the phone's comics from start to result, and opens their panel at
 * home. ComicGame brings a running game into one level of a given style, while the tests of the
 * panel begin with a HomeGame and launch the application. Both look at the same state, the entries
 * of ChallengeLevelDic in the player's QvComics, where a run in progress and a finished result are
 * kept apart. OfferAll has to come before a level is started or looked up there.
 */
#include "home/HomeGame.h"

#include "battle/units/TransportCarrier.h"
#include "engine/ecs/Transform.h"
#include "engine/net/LoopbackServer.h"
#include "framework/build/BuildConfiguration.h"
#include "levels/hud/ChallengeHud.h"
#include "levels/scene/EndLessUnitSpawnObject.h"
#include "playerdata/save/PlayerSave.h"
#include "story/comics/ChallengeLevel.h"
#include "story/comics/ChallengeLevelPanel.h"
#include "story/phone/SmartPhoneWindow.h"
#include "tables/ConfigComponent.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {
namespace {

using KorvaneFramework::Runtime::BuildConfiguration;

// Takes the place of the level that the base class began: that one is ended first, then the comic
// is offered and started. When the constructor is through, the reward of its style is waiting,
// which the test of the daily reward relies on.
struct ComicGame : LevelGame {
    explicit ComicGame(int level, ChallengeLevelStyle style) {
        EXPECT_TRUE(Until([] { return Game::MainHUD; }));
        LevelSystem::EndLevel();
        LevelSystem::EndChange();
        Player().UserWorld.QvComics.OfferAll();
        StartChallengeLevel(ConfigComponent::Get<ChallengeLevelDatabase>()->FindLevelDataConfig(level)->LevelConfig,
                            style);
        EXPECT_TRUE(Until([&] { return ComicReward::Of(style) == ComicReward::State::Waiting; }));
    }
};

TEST(Comics, SendWavesThatGrowAndRememberTheBest) {
    ComicGame game(9101, ChallengeLevelStyle::EndLess);
    const auto wave = [] { return LevelAttempt::Current().LevelAnalyzeEndLessData.EndWave; };
    // Waits for the number and for the people, since the count taken next would otherwise be that
    // of a wave that is not on the field yet.
    ASSERT_TRUE(game.Until([&] { return wave() == 1 && !game.Humans().empty(); }));
    const size_t first = game.Humans().size();
    // A wave follows when the one before is dead, so five rounds of killing lead from wave 1 to
    // wave 6.
    for (int next = 2; next <= 6; ++next) {
        game.Kill(game.Humans());
        ASSERT_TRUE(game.Until([&] { return wave() == next && !game.Humans().empty(); })) << next;
    }
    const size_t sixth = game.Humans().size();
    EXPECT_GT(sixth, first) << "the list has begun anew";
    // Only the spawners that do not control the level are hurried. They add people without raising
    // the number of the wave, which is why more than the sixth wave may stand there while it still
    // reads 6.
    for (auto* spawner : Object::Root().GetAllInChildren<EndLessUnitSpawnObject>())
        if (!spawner->CanControlLevel) spawner->WaitForGameStartTime = 0;
    EXPECT_TRUE(game.Until([&] { return game.Humans().size() > sixth; })) << "the side doors open";
    EXPECT_EQ(wave(), 6) << "only the waves on the screen count";
    BattleFlow::BattleFailed("");
    const ChallengeLevelState& night = game.Player().UserWorld.QvComics.ChallengeLevelDic.at(9101);
    EXPECT_EQ(night.ChallengeProgress->Progress, "6");
    // Read from the save before Leave is called, so that the result must have been written by the
    // defeat itself.
    const auto saved = PlayerSave::LoadUserData(game.Player().PlayerId);
    ASSERT_TRUE(saved) << "the game may be closed before the player has left";
    EXPECT_EQ(saved->UserWorld.QvComics.ChallengeLevelDic.at(9101).ChallengeProgress->Progress, "6");
    EXPECT_TRUE(LevelAttempt::Current().LevelAnalyzeEndLessData.IsBreakHighestRecord);
    game.Leave();
    EXPECT_EQ(LevelAttempt::Current().GetStatValue(StatType::HumanAttackStrengthen), 0) << "the next is as hard";
}

TEST(Comics, RememberANightThatWasBegunAnew) {
    ComicGame game(9102, ChallengeLevelStyle::EndLess);
    ChallengeLevelState& pier = game.Player().UserWorld.QvComics.ChallengeLevelDic.at(9102);
    // Stands for a run that had come to wave 7. Restarting has to turn it into the result "7"
    // before the new attempt begins to count.
    pier.CurrentProgress = 7;
    BattleFlow::RestartLevel();
    ASSERT_TRUE(game.Until([&] { return pier.HasResult(); }));
    EXPECT_EQ(pier.ChallengeProgress->Progress, "7");
    // The record belongs to the attempt that was given up, and the current one is already the
    // next.
    EXPECT_FALSE(LevelAttempt::Current().LevelAnalyzeEndLessData.IsBreakHighestRecord);
}

TEST(Comics, AreWonWhenTheCartIsAcross) {
    ComicGame game(9001, ChallengeLevelStyle::Normal);
    ChallengeHud::Current->StartChallengeButton->Invoke();
    // Puts the cart at its goal instead of waiting for the drive. The button comes first, because
    // the level stands still until it is pressed.
    for (const Entity cart : World::Current().Entities(With<TransportCarrier>))
        World::Current().Set(cart, Translation{{14.5f, 0.5f, 0}});
    EXPECT_TRUE(game.Until([&] { return game.Player().UserWorld.QvComics.ChallengeLevelDic.at(9001).HasResult(); }));
}

TEST(Comics, NoTimeIsLostBeforeASecondTry) {
    ComicGame game(9003, ChallengeLevelStyle::Normal);
    // Both helpers ask for the current HUD at each call, so a restart in between cannot leave them
    // with an old button.
    const auto begin = [] { ChallengeHud::Current->StartChallengeButton->Invoke(); };
    const auto isWaiting = [] { return ChallengeHud::Current->StartChallengeButton->Owner().IsActive(); };
    begin();
    // Some time has to pass in the first try, or the zero after the restart would prove nothing.
    game.Seconds(1);
    BattleFlow::RestartLevel();
    // Lets the restart get under way before the wait below looks at its signs.
    game.Frames(5);
    EXPECT_TRUE(game.Until([&] { return isWaiting() && Game::HUD->Loading->IsOpen(); }));
    EXPECT_EQ(LevelAttempt::Current().LevelAnalyzeData.LevelTime, 0);
    begin();
    game.Seconds(1);
    // Half of the second played is enough, which leaves room for a slow start.
    EXPECT_GT(LevelAttempt::Current().LevelAnalyzeData.LevelTime, 0.5f);
}

TEST(Comics, WaitForSomebodyWhoCanFight) {
    HomeGame game({});
    game.Player().PlayerName = "Grue";
    game.Player().UserWorld.QvComics.OfferAll();
    game.Player().SelectTeamIndex = 1; // nobody is in it yet
    const auto panel = [&] { return game.Opened<ApplicationBasePanel>(); };
    Windows::OpenWindowsAsync<SmartPhoneWindow>(
        [](SmartPhoneWindow& phone) { phone.Launch(ApplicationType::QvComic); });
    ASSERT_TRUE(game.Until([&] { return panel(); }));
    auto* comic = panel()->Owner().GetInChildren<ChallengeLevelPanel>(true);
    comic->RefreshUI(9003, "");
    comic->StartLevelBtn->Invoke();
    EXPECT_TRUE(game.Until([&] { return game.Opened<TipDialog>(); }));
    // Gives a change of level, if one had begun in spite of the dialog, time to show itself.
    game.Frames(60);
    EXPECT_TRUE(Game::HUD->Loading->IsOpen()) << "he stays where he is";
}

TEST(Comics, ShowWhereAGiftWaitsAndHowFarANightCameThatThePhoneEnded) {
    HomeGame game({});
    game.Player().PlayerName = "Grue";
    auto& comics = game.Player().UserWorld.QvComics;
    comics.OfferAll();
    // Progress without a result, as a closed game leaves it behind. Opening the application must
    // turn it into the result "7".
    comics.ChallengeLevelDic.at(9102).CurrentProgress = 7;
    // Only the endless style has an entry for today, so the gift shows at 9102 and not at the race
    // 9003.
    game.Player().UserWorld.DailyReset.QvComicDailies = {{ChallengeLevelStyle::EndLess, {}}};
    Windows::OpenWindowsAsync<SmartPhoneWindow>(
        [](SmartPhoneWindow& phone) { phone.Launch(ApplicationType::QvComic); });
    Object* comic = nullptr;
    // The condition also keeps the row it finds, so the pointer is set once the assertion has
    // passed.
    ASSERT_TRUE(game.Until([&] {
        auto* panel = game.Opened<ApplicationBasePanel>();
        return panel && (comic = panel->Owner().Find("List/Viewport/Content/9102"));
    }));
    const auto gift = [&](const char* level) { return comic->Parent()->Find(level)->Find("RewardIcon"); };
    EXPECT_FALSE(gift("9003")->IsActive());
    EXPECT_TRUE(gift("9102")->IsActive());
    // An icon can be active and still have no width, and then nobody would see it.
    EXPECT_GT(gift("9102")->Rectangle->Size().X, 0);
    EXPECT_EQ(comics.ChallengeLevelDic.at(9102).ChallengeProgress->Progress, "7");
    EXPECT_FALSE(comics.ChallengeLevelDic.at(9003).HasResult()) << "nobody has run that race";
}

TEST(Comics, CanBeReadWhileTheServerIsSilentAndStayWhenItAnswersAfterAll) {
    HomeGame game({});
    game.Player().PlayerName = "Grue";
    // Declared before the server because its handler refers to it and must not outlive it.
    std::atomic<bool> answers = false;
    const LoopbackServer server([&](const std::string&) {
        while (!answers) std::this_thread::yield();
        return LoopbackServer::Ok(R"([{"LevelID": "9102", "ComicsType": "EndLess", "EndTime": "2100-01-01"}])");
    });
    // Kept to be put back, as the configuration is shared with the tests that follow.
    const BuildConfiguration build = BuildConfiguration::Instance();
    BuildConfiguration::SetInstance({.LogicDomain = server.Address()});
    Windows::OpenWindowsAsync<SmartPhoneWindow>(
        [](SmartPhoneWindow& phone) { phone.Launch(ApplicationType::QvComic); });
    Object* race = nullptr;
    // Runs the frames itself with a short sleep after each, at most 3000 of them, which is three
    // seconds or more for the list to appear without an answer.
    for (int i = 0; i < 3000 && !race; ++i) { // without waiting for the server
        Application::Frame(LevelGame::FrameTime, false);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        auto* panel = game.Opened<ApplicationBasePanel>();
        race = panel ? panel->Owner().Find("List/Viewport/Content/9003") : nullptr;
    }
    // Chosen while the server is still silent. Its late answer names only 9102, and the entry of
    // 9003 must survive that.
    if (race) race->Get<Button>()->Invoke();
    // Released before anything can leave the test, or the handler would spin forever.
    answers = true;
    game.Frames(10);
    // Comes before the assertion, so that a failure does not leave the address of this server
    // behind.
    BuildConfiguration::SetInstance(build);
    ASSERT_TRUE(race);
    EXPECT_TRUE(game.Player().UserWorld.QvComics.ChallengeLevelDic.contains(9003)) << "he is about to run it";
}

TEST(Comics, RaceWithWhatThePlayerHasAndRewardHimOnceADay) {
    ComicGame game(9003, ChallengeLevelStyle::Normal);
    EXPECT_EQ(game.Player().GetCurrencyValue(CurrencyType::Energy), 300);
    EXPECT_EQ(TimeSystem::DeltaTime(), 0) << "it waits for him";
    // A lost race leaves no result, but the reward still waits, as the notification below shows.
    BattleFlow::BattleFailed("");
    game.Frames(2);
    EXPECT_GT(TimeSystem::GameTimeScale(), 0);
    EXPECT_FALSE(game.Player().UserWorld.QvComics.ChallengeLevelDic.at(9003).HasResult());

    const double diamonds = game.Player().GetCurrencyValue(CurrencyType::Diamond);
    EXPECT_EQ(game.Player().UserWorld.QvComics.NotificationCount(), 1);
    EXPECT_TRUE(ComicReward::Take(ChallengeLevelStyle::Normal));
    // The second attempt is refused and pays nothing: the diamonds grow by 3, not by 6.
    EXPECT_FALSE(ComicReward::Take(ChallengeLevelStyle::Normal));
    EXPECT_EQ(game.Player().GetCurrencyValue(CurrencyType::Diamond), diamonds + 3);
    EXPECT_EQ(game.Player().UserWorld.QvComics.NotificationCount(), 0);

    game.Leave();
    game.Start();
    // Measured after the ordinary level has begun, so the 300 of the race do not count and any
    // rise comes from this battle.
    const double energy = game.Player().GetCurrencyValue(CurrencyType::Energy);
    ASSERT_TRUE(game.Until([] { return LevelAttempt::Current().IsLevelStart; }));
    game.Seconds(1);
    EXPECT_GT(game.Player().GetCurrencyValue(CurrencyType::Energy), energy) << "the next battle is no race";
    EXPECT_LT(game.Player().GetCurrencyMaxValue(CurrencyType::Energy), 300);
}

} // namespace
} // namespace Dusktide
