/*
 * Plays with the phone in a running level: its windows and applications, the feed with its likes
 * and topics, the calls that come in, and the rules for a player's name. PhoneGame waits for the
 * HUD and can open the feed; CallGame builds on it and brings a call as far as its first words.
 * The tests tap buttons, let a chosen number of frames pass and then look at both the screen and
 * the player's data. Several change tables or settings that the process shares, and put them back
 * before they end.
 */
#include "engine/app/Elements.h"
#include "framework/build/BuildConfiguration.h"
#include "home/MotherBaseController.h"
#include "home/team/EditTeamWindow.h"
#include "levels/LevelGame.h"
#include "levels/hud/Main.h"
#include "story/events/PhoneCall.h"
#include "story/flowchart/SayDialog.h"
#include "story/phone/BlogItem.h"
#include "story/phone/RegisterAccountDialog.h"
#include "story/phone/SmartPhoneWindow.h"
#include "story/phone/SocialNetworkPanel.h"
#include "tables/ConfigComponent.h"
#include "ui/StoryLock.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {
namespace {

struct PhoneGame : LevelGame {
    PhoneGame() {
        Player().PlayerName = "Grue";
        EXPECT_TRUE(Until([] { return Game::MainHUD; }));
    }
    // The list must hold at least one post, since the result is used unchecked. As the feed begins
    // with the newest, this is the latest one.
    static Object& FirstPost(const ScrollRect& list) { return *list.Content()->Owner().Find("Blog"); }
    SocialNetworkPanel& OpenFeed() {
        Ref<SocialNetworkPanel> feed;
        SmartPhoneWindow::OpenApplication<SocialNetworkPanel>([&](SocialNetworkPanel& panel) { feed = &panel; });
        EXPECT_TRUE(Until([&] { return static_cast<bool>(feed); }));
        return *feed;
    }
};

TEST(SmartPhone, IsNewEachTimeButStaysWhenItIsOpenedOnItsWayOut) {
    PhoneGame game;
    const auto phone = [] { return Windows::Active<SmartPhoneWindow>(); };
    // References that go empty when their object is destroyed. That is how the test tells the old
    // phone from a new one.
    const Ref<SocialNetworkPanel> feed = &game.OpenFeed();
    const Ref<SmartPhoneWindow> first = phone();

    first->Hide();
    // Three frames are enough for the application to go, but the phone itself is still on its way
    // out. Opened at this moment it has to come back as the same object.
    game.Frames(3);
    EXPECT_FALSE(feed) << "an application goes with the phone";
    Windows::OpenWindowsAsync<SmartPhoneWindow>();
    game.Frames(30);
    // Checks that the first phone is alive as well, or two empty results would count as equal.
    EXPECT_TRUE(first && phone() == first.Get());

    first->Hide();
    // This time it has the frames to leave for good, and the next opening has to make a new one.
    game.Frames(30);
    EXPECT_FALSE(first);
    EXPECT_FALSE(phone());
    Windows::OpenWindowsAsync<SmartPhoneWindow>();
    EXPECT_TRUE(game.Until([&] { return phone(); }));
}

TEST(SmartPhone, OpensOneApplicationHoweverQuicklyItIsTapped) {
    PhoneGame game;
    Windows::OpenWindowsAsync<SmartPhoneWindow>();
    ASSERT_TRUE(game.Until([] { return Windows::Active<SmartPhoneWindow>(); }));
    SmartPhoneWindow& phone = *Windows::Active<SmartPhoneWindow>();
    // Lets frames pass before it counts, so that an application that is still loading has the time
    // to arrive.
    const auto open = [&] {
        game.Frames(5);
        return phone.LauncherRoot->Children().size();
    };
    // No frame passes between the two taps, so the second comes before the first has loaded
    // anything.
    for (int taps = 0; taps < 2; ++taps) phone.Desktop->Find<Button>("Quack")->Invoke();
    EXPECT_EQ(open(), 1u);
    phone.GoHome();
    phone.Desktop->Find<Button>("Quack")->Invoke();
    phone.GoHome();
    EXPECT_EQ(open(), 0u) << "he has thought better of it while it was loading";
}

TEST(SmartPhone, ALikeCanBeTakenBack) {
    PhoneGame game;
    const SocialNetworkPanel& feed = game.OpenFeed();
    const SocialNetwork& network = SocialNetworkPanel::Data();
    // A copy, because network refers to the live data, which the taps below change.
    const std::vector<int> before = network.HomeBlogList;
    EXPECT_EQ(before, (std::vector{45, 44, 43, 42, 41, 40})) << "the first evening, newest first";

    // The button is looked up once and tapped twice, so its row has to outlive the first like.
    auto* like = PhoneGame::FirstPost(*feed.HomePanel->ScrollRect).Find<Button>("Interactive/Like");
    const int64_t likes = network.BlogDic.at(45).LikeCount;
    like->Invoke();
    EXPECT_EQ(network.BlogDic.at(45).LikeCount, likes + 1);
    like->Invoke();
    EXPECT_EQ(network.BlogDic.at(45).LikeCount, likes);
    EXPECT_EQ(network.HomeBlogList.size(), 5u) << "what is no longer liked leaves the feed";
}

TEST(SmartPhone, ShowsWhatItStillKnowsOfAnOldFeed) {
    PhoneGame game;
    SocialNetwork& network = game.Player().UserWorld.SocialNetwork;
    // The data is spoilt before the feed is opened. Of these four ids, 99999 and the erased 45
    // have no post behind them and are passed over. 44 has an author whom nobody knows and is
    // shown all the same, beside 43, which makes two. The unknown topic put first among the trends
    // must not disturb the feed either.
    network.HomeBlogList = {99999, 45, 44, 43};
    network.BlogDic.erase(45);
    network.BlogDic[44].SocialNetworkUser = {99999, {}, 0};
    network.TrendingList.insert(network.TrendingList.begin(), {99999, 5000, 10, false});
    const Object& posts = game.OpenFeed().HomePanel->ScrollRect->Content()->Owner();
    EXPECT_EQ(posts.GetAllInChildren<BlogItem>().size(), 2u);
}

TEST(SmartPhone, ATopicShowsItsPostsWithoutPuttingThemIntoTheFeed) {
    PhoneGame game;
    const SocialNetworkPanel& feed = game.OpenFeed();
    SocialNetwork& network = SocialNetworkPanel::Data();
    // The entry says that it is not new, yet it is shown with the tag: the second argument
    // decides. Tapping the row then takes the mark away.
    network.AddTrending({1, 5000, 10, false}, true);
    feed.Trending->SetOn(true);
    auto* row = feed.TrendingPanel->ScrollRect->Content()->Owner().Find("Topic");
    EXPECT_EQ(row->Find<Text>("Title")->Content, "#PrisonDrill");
    EXPECT_TRUE(row->Find("NewTag")->IsActive());
    row->Get<Button>()->Invoke();
    EXPECT_FALSE(network.TrendingList.front().IsNew);
    EXPECT_TRUE(PhoneGame::FirstPost(*feed.TrendingPanel->TrendingNowPanel->ScrollRect).Get<BlogItem>()->Value);
    // Still the six posts of the first evening; those of the topic have not been added.
    EXPECT_EQ(network.HomeBlogList.size(), 6u);
}

TEST(SocialNetwork, TopicsCoolDownFromDayToDay) {
    PhoneGame game;
    SocialNetwork& network = SocialNetworkPanel::Data();
    EXPECT_EQ(network.TrendingList.size(), 10u);
    network.AddTrending({1, 5000, 10, false}, true);
    // The list holds ten topics at most here: an eleventh pushes one out.
    EXPECT_EQ(network.TrendingList.size(), 10u) << "the coldest one is forgotten";
    game.Player().UserWorld.ModifyDateTime(TimeSpan::Days(1));
    const Trending& hottest = network.TrendingList.front();
    EXPECT_EQ(hottest.Id, 1);
    // Nobody has tapped the topic; the new day alone has taken the mark away.
    EXPECT_FALSE(hottest.IsNew);
    // In one day it loses at least 100 of its 5000, and less than 200.
    EXPECT_LE(hottest.Heat, 4900);
    EXPECT_GT(hottest.Heat, 4800);
}

TEST(SmartPhone, HasLeaderboardsOnlyWhereAServerKeepsThem) {
    using KorvaneFramework::Runtime::BuildConfiguration;
    PhoneGame game;
    Windows::OpenWindowsAsync<SmartPhoneWindow>();
    ASSERT_TRUE(game.Until([] { return Windows::Active<SmartPhoneWindow>(); }));
    SmartPhoneWindow& phone = *Windows::Active<SmartPhoneWindow>();
    const BuildConfiguration before = BuildConfiguration::Instance();
    for (const char* server : {"", "http://localhost"}) {
        // Starts from the saved configuration each time, so that the address of the server is the
        // only difference. The icon is expected only when that address is not empty.
        BuildConfiguration build = before;
        build.LogicDomain = server;
        BuildConfiguration::SetInstance(build);
        phone.RefreshDesktop();
        game.Frames();
        EXPECT_EQ(phone.Desktop->Find("LeaderBoard") != nullptr, *server != 0);
    }
    BuildConfiguration::SetInstance(before);
}

TEST(SmartPhone, WhoHasNoApplicationYetSaysSo) {
    PhoneGame game;
    // The table is shared by the whole process and is changed in place, hence the cast. The old
    // prefab is kept, to be put back at the end.
    auto& feed = const_cast<SmartPhoneDatabase&>(*ConfigComponent::Get<SmartPhoneDatabase>()).ApplicationConfigs[0];
    const std::string prefab = std::exchange(feed.Prefab, "");
    Windows::OpenWindowsAsync<SmartPhoneWindow>();
    ASSERT_TRUE(game.Until([] { return Windows::Active<SmartPhoneWindow>(); }));
    Windows::Active<SmartPhoneWindow>()->Desktop->Find<Button>("Quack")->Invoke();
    // An EXPECT, so that the test goes on and restores the table even if the dialog doesn't come.
    EXPECT_TRUE(game.Until([] { return FindInScene<TipDialog>(); }));
    feed.Prefab = prefab; // the table stays for the next player
}

// Brings a call to the point where its dialog is open: the event starts, the phone's button shows
// the call, the HUD is locked, and a tap on the button answers it. IsOver is set when the event
// ends.
struct CallGame : PhoneGame {
    CallGame() {
        LevelSystem::EnterMotherBase();
        Player().AnalyzeData.Enable = true;
        Player().AnalyzeData.EventKey("HasMotherBase", true);
        Player().PlayerName = "Grue";
        const auto call = std::make_shared<PhoneCall>();
        call->Flowchart = "Dialogue/Content/Chapter_1/FirstCall.talk";
        // The callback holds a pointer to this object and may run in a later frame.
        Game::MainHUD->Start(Event::RunEvent({call}, [this] { IsOver = true; }));
        EXPECT_TRUE(Until([] { return Game::MainHUD->SmartPhoneButton->Owner().Find("Call")->IsActive(); }));
        EXPECT_TRUE(StoryLock::Holds(StoryLock::Hud));
        Game::MainHUD->SmartPhoneButton->Invoke();
        EXPECT_TRUE(Until([] { return FindInScene<SayDialog>(); }));
    }
    bool IsOver = false;
};

TEST(PhoneCall, EndsWithTheLastWordAndUnlocksTheGame) {
    CallGame game;
    // As long as the call lasts the phone can't be closed with its own button.
    EXPECT_FALSE(CanvasGroup::AllowsInteraction(Windows::Active<SmartPhoneWindow>()->CloseButton->Owner()));
    // Skipping goes on only as far as the choices. The call isn't over before one of them is
    // taken.
    FindInScene<SayDialog>()->Skip->Invoke();
    ASSERT_TRUE(game.Until([] { return FindInScene<SayDialog>()->Choices->IsActive(); }));
    game.Frames(20); // he reads them
    FindInScene<SayDialog>()->Choices->Find<Button>("Choice")->Invoke();
    EXPECT_TRUE(game.Until([&] { return game.IsOver; }));
    EXPECT_FALSE(StoryLock::Holds(StoryLock::Hud));
    EXPECT_TRUE(Windows::IsActive<SmartPhoneWindow>()) << "the player may look around in it";
}

// A window that is only just loading would come to lie over the phone's button, and nobody could close it.
TEST(PhoneCall, DoesNotRingBehindAWindowOrADialog) {
    PhoneGame game;
    LevelSystem::EnterMotherBase();
    ASSERT_TRUE(game.Until([] { return Game::HUD->Loading->IsOpen() && MotherBaseController::Current(); }));
    game.Player().AnalyzeData.Enable = true;
    game.Player().AnalyzeData.EventKey("HasMotherBase", true);
    const auto call = std::make_shared<PhoneCall>();
    // The window gets a delay of up to 30, so it may still be loading when the event starts. The
    // delay is set back at once and doesn't slow down the rest.
    Assets::MostDelay = 30;
    Windows::OpenWindowsAsync<EditTeamWindow>();
    Assets::MostDelay = 0;
    Game::MainHUD->Start(Event::RunEvent({call}));
    // Long enough for the window to finish loading, so the call has to hold back both while it
    // loads and while it stands open.
    game.Frames(60);
    EXPECT_FALSE(StoryLock::Holds(StoryLock::Hud));
    // The tip comes before the window is closed. The other way round there might be a moment with
    // neither, and the call could ring in it.
    TipDialog::Show(TipType::Tip, "?");
    Windows::CloseWindows<EditTeamWindow>();
    game.Frames(60);
    EXPECT_FALSE(StoryLock::Holds(StoryLock::Hud));
    FindInScene<TipDialog>()->Dispose();
    EXPECT_TRUE(game.Until([] { return Game::MainHUD->SmartPhoneButton->Owner().Find("Call")->IsActive(); }));

    const Float2 map = Elements::PlaceOf(Game::MainHUD->LevelMapButton->Owner()).Center();
    // A press at the place of the button goes the way of a finger, through the lock that the call
    // has set. The player must get a message and not silence.
    EventSystem::Press(1, map);
    EventSystem::Release(1, map);
    EXPECT_TRUE(Elements::Find("Toast/Label").size() == 1) << "he would wonder why he can't leave";
}

TEST(PhoneCall, IsOverWhenThePhoneGoesAwayInTheMiddleOfIt) {
    CallGame game;
    // The phone goes away without the call having been finished or skipped. The event has to end
    // all the same, or the HUD would stay locked.
    Windows::HideAll();
    EXPECT_TRUE(game.Until([&] { return game.IsOver; }));
    EXPECT_FALSE(StoryLock::Holds(StoryLock::Hud));
    EXPECT_FALSE(FindInScene<SayDialog>());
}

TEST(RegisterAccountDialog, BlanksAreNoName) {
    EXPECT_EQ(RegisterAccountDialog::CleanName("   "), "");
    // Blanks at both ends go, and the tab and the space in the middle become a single space.
    EXPECT_EQ(RegisterAccountDialog::CleanName(" Old\t Joe "), "Old Joe");
}

TEST(RegisterAccountDialog, LettersOfOtherScriptsCountTwice) {
    EXPECT_EQ(RegisterAccountDialog::GetNameLength("Zoë"), 3);
    // Two signs that count 2 each and one letter make 5. The accented letter above counts once,
    // although it takes two bytes in UTF-8.
    EXPECT_EQ(RegisterAccountDialog::GetNameLength("老乔x"), 5);
}

TEST(RegisterAccountDialog, SignsThatNobodyCouldReadAreRefused) {
    for (const char* name : {"Zoë", "老乔x", "Łukasz (II)", "Ирина"})
        EXPECT_TRUE(RegisterAccountDialog::IsReadable(name)) << name;
    // One such sign is enough to refuse the whole name, even after letters that can be read.
    for (const char* name : {"Joe🧟", "\U0001F600"}) EXPECT_FALSE(RegisterAccountDialog::IsReadable(name)) << name;
}

} // namespace
} // namespace Dusktide
