/*
 * Checks what a player is told when he comes home after a fight: cards for gifts and buildings,
 * talks, lessons and calls on the phone, and in which order and on which evening. The Return
 * fixture marks levels as won, and Hear waits for whatever comes next, ends it and returns its
 * name. What has been told is part of the player's data, so Restart can check that nothing is lost
 * or repeated after loading, while FightAgain begins a new evening. StoryLock and open windows
 * hold the next telling back, so Hear clears both before it returns.
 */
#include "story/ComingHome.h"

#include "engine/ui/Text.h"
#include "home/HomeGame.h"
#include "home/NewBuildingDialog.h"
#include "home/offers/OfflineRewardAdDialog.h"
#include "home/team/EditTeamWindow.h"
#include "levels/hud/Main.h"
#include "story/flowchart/Flowchart.h"
#include "story/phone/RegisterAccountDialog.h"
#include "story/phone/SmartPhoneWindow.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/StoryLock.h"
#include "ui/TipDialog.h"
#include "ui/TopTip.h"
#include "ui/ZombieExpFullTipDialog.h"
#include "ui/announcements/NewZombieDialog.h"
#include "ui/settings/SettingDialog.h"

namespace Dusktide {
namespace {

constexpr int Street = 0, RoadBlock = 2, Shop = 3, Mudman = 10005;

struct Return : HomeGame {
    // The name is given here because without one the phone asks for it before anybody can call.
    Return() : HomeGame({MotherBaseAreaSwitchType::LeaderBuilding}) { Player().PlayerName = "Grue"; }

    void Win(int level) { Player().CompleteLevelDetailDic[level] = {}; }
    // What is told next, and heard to its end; nothing when he is left alone.
    std::string Hear() {
        const auto talk = [] { return FindInScene<Flowchart>(); };
        const auto card = [] { return Opened<Announcement>(); };
        const auto isCalled = [] { return Game::MainHUD->SmartPhoneButton->Owner().Find("Call")->IsActive(); };
        // Silence is known only by waiting, so an empty answer takes the full time.
        if (!Until([&] { return talk() || card() || isCalled(); }, 60)) return "";
        if (Announcement* shown = card()) {
            const std::string name = shown->Owner().Name;
            shown->Dispose();
            Frames(2);
            return name;
        }
        // A call doesn't start by itself: the talk begins once the phone is picked up.
        if (isCalled()) {
            Game::MainHUD->SmartPhoneButton->Invoke();
            EXPECT_TRUE(Until(talk));
        }
        const Ref<Flowchart> flow = talk();
        // Copied before the talk is destroyed, as its owner goes with it.
        const std::string name = flow->Owner().Name;
        flow->Owner().Destroy();
        // The talk must be gone and the HUD free again; then the windows are closed, since an open
        // one keeps the next telling away.
        Until([&] { return !flow && !StoryLock::Holds(StoryLock::Hud); });
        Windows::HideAll();
        Frames(30);
        return name;
    }
    void Restart() { // from what is on the disk
        UserData::Load(Saved());
        Enter();
    }
    std::vector<std::string> HearAll() {
        std::vector<std::string> heard;
        // Ends with the first silence, which means the evening has no more to tell.
        for (std::string next = Hear(); !next.empty(); next = Hear()) heard.push_back(next);
        return heard;
    }
    // Forgets what this evening has already had, as another fight would, so that the next talk,
    // lesson and call may come.
    void FightAgain() { Player().Evening.Had.clear(); }
};

using Heard = std::vector<std::string>;

TEST(ComingHome, TellsOfGiftsAndBuildingsBeforeTheStoryAndGoesOnWhereTheGameWasClosed) {
    Return home;
    UserData& player = home.Player();
    player.UnlockZombie(Mudman);
    // A new zombie, a new building and a won level all wait at once. They come in the order card,
    // card, lesson and then story, with a restart after each of the first three to show that the
    // place is kept.
    player.Evening.Introduce({GoalRewardType::UnlockZombie, Mudman});
    player.ConstructionComplete(MotherBaseBuildingType::Blood);
    player.UnannouncedBuildings = {MotherBaseBuildingType::Blood};
    home.Win(Street);
    EXPECT_EQ(home.Hear(), "NewZombieDialog");
    home.Restart();
    EXPECT_EQ(home.Hear(), "NewBuildingDialog");
    home.Restart();
    EXPECT_EQ(home.Hear(), "FirstUseBlood");
    home.Restart();
    EXPECT_EQ(home.HearAll(), (Heard{"FirstCall", "Waterworks", "FirstUpgrade"}));
    home.Restart();
    EXPECT_EQ(home.Hear(), "");
    EXPECT_TRUE(home.Player().UnannouncedBuildings.empty());
    EXPECT_TRUE(home.Player().LevelEventHasTrigger(Street, TriggerTime::OnLevelCompleteExit));
}

// The next places and buildings open at once, whatever has to wait.
TEST(ComingHome, HasOneTalkOneLessonAndOneCallForAnEveningInTheOrderOfTheStory) {
    Return home;
    UserData& player = home.Player();
    player.UnlockZombie(Mudman);
    // Street is won last here, yet its talk, Waterworks, is heard first: the order of winning
    // doesn't decide. Five wins give more than one evening holds, so the rest is spread over the
    // next two.
    for (const int level : {8, 4, Shop, RoadBlock, Street}) home.Win(level);
    EXPECT_EQ(home.HearAll(), (Heard{"Waterworks", "FirstUpgrade", "SaintAgnes"}));
    // Opened already, though the lesson about building comes two evenings later.
    EXPECT_TRUE(std::ranges::count(player.MotherBaseAreaEnableList, MotherBaseAreaSwitchType::BloodBuilding));
    home.Restart();
    EXPECT_EQ(home.Hear(), "") << "closing the game makes no evening longer";
    home.FightAgain();
    EXPECT_EQ(home.HearAll(), (Heard{"FirstTeam", "FillingStation"}));
    home.FightAgain();
    EXPECT_EQ(home.HearAll(), Heard{"FirstBuild"});
    home.FightAgain();
    EXPECT_EQ(home.Hear(), "");
}

TEST(ComingHome, LetsHimLookAroundFirst) {
    Return home;
    ASSERT_TRUE(home.Until(&TopTip::HasRoomForNotice));
    Dialog::OpenDialog<SettingDialog>();
    // Checked before the dialog is there: room is taken from the moment it is asked for, or a
    // notice could slip in while it loads.
    EXPECT_FALSE(TopTip::HasRoomForNotice());
    ASSERT_TRUE(home.Until([&] { return home.Opened<SettingDialog>(); }));
    home.Opened<SettingDialog>()->Dispose();
    ASSERT_TRUE(home.Until(&TopTip::HasRoomForNotice));
    Windows::OpenWindowsAsync<EditTeamWindow>();
    EXPECT_FALSE(TopTip::HasRoomForNotice()) << "it may load for a while, as may the phone with the calendar";
    ASSERT_TRUE(home.Until([] { return Windows::IsActive<EditTeamWindow>(); }));
    home.Win(Street);
    // The win has something to tell, but the open window keeps it back; closing the window is
    // enough to let it come.
    EXPECT_EQ(home.Hear(), "");
    Windows::CloseWindows<EditTeamWindow>();
    EXPECT_EQ(home.Hear(), "Waterworks");
}

// Who enters the map begins the next chapter, and nobody tells him of the last one any more.
TEST(ComingHome, HoldsHimBackUntilHeSeesWhatIsLoading) {
    Return home;
    UserData& player = home.Player();
    for (const MainStory& story : ConfigComponent::Get<ChapterDatabase>()->ChapterStories[0].MainStories) {
        // Unlocked and completed one by one, so that the whole first chapter is done and its
        // ending is due.
        player.UnlockMainStory(story.Id);
        player.CompleteMainStory(story.Id);
    }
    ASSERT_TRUE(home.Until([] { return Dialog::IsOneLoading(); }));
    // The HUD is locked while the dialog loads, so that he can't enter the map before he has seen
    // it. The lock goes once the dialog is closed.
    EXPECT_TRUE(StoryLock::Holds(StoryLock::Hud));
    ASSERT_TRUE(home.Until([&] { return home.Opened<TipDialog>(); }));
    home.Opened<TipDialog>()->Dispose();
    EXPECT_TRUE(home.Until([] { return !StoryLock::Holds(StoryLock::Hud); }));
    EXPECT_TRUE(player.TagList.contains("HardMode0"));

    // The same rule holds for a gift: the lock covers the loading, and the gift leaves the list
    // when its dialog is done with.
    player.Evening.Introduce({GoalRewardType::ZombieExp, 10000});
    ASSERT_TRUE(home.Until([] { return Dialog::IsOneLoading(); }));
    EXPECT_TRUE(StoryLock::Holds(StoryLock::Hud));
    ASSERT_TRUE(home.Until([&] { return home.Opened<ZombieExpFullTipDialog>(); }));
    home.Opened<ZombieExpFullTipDialog>()->Dispose();
    EXPECT_TRUE(home.Until([&] { return player.Evening.Gifts.empty() && !StoryLock::Holds(StoryLock::Hud); }));
}

TEST(ComingHome, TeachesWhatIsNewThereOneByOneAndOnce) {
    Return home;
    UserData& player = home.Player();
    using enum MotherBaseBuildingType;
    for (const auto building : {UpgradeZombie, DrawIdea, BlackMarket}) player.ConstructionComplete(building);
    player.DrawIdeaFragments[DrawIdeaPerson::Girl] = 5;
    player.UserWorld.BlackMarket.IsShow = true;
    // One lesson for an evening: the second Hear has to stay silent until he has fought again. The
    // empty name stands for the third evening, when no lesson is left.
    for (const char* lesson : {"FirstUseBlackMarket", "FirstUseResearchCenter", ""}) {
        EXPECT_EQ(home.Hear(), lesson);
        EXPECT_EQ(home.Hear(), "");
        home.FightAgain();
    }
    EXPECT_FALSE(player.UserWorld.BlackMarket.IsFirstOpen);
}

// Whoever has never looked into the phone gives his name, and is greeted: the rest of what she has to say waits.
TEST(ComingHome, LetsNobodyCallBeforeTheyKnowEachOther) {
    Return home;
    home.Player().PlayerName.clear();
    home.Win(8);
    ASSERT_TRUE(home.Until([] { return Game::MainHUD->SmartPhoneButton->Owner().Find("Call")->IsActive(); }));
    Game::MainHUD->SmartPhoneButton->Invoke();
    ASSERT_TRUE(home.Until([&] { return home.Opened<RegisterAccountDialog>(); }));
    // A few frames for the dialog to settle before its button is tried; it must answer although
    // the story may hold the rest of the HUD.
    home.Frames(30);
    EXPECT_TRUE(CanvasGroup::AllowsInteraction(home.Opened<RegisterAccountDialog>()->OK->Owner()));
    home.Opened<RegisterAccountDialog>()->NameInputField->Content = "Grue";
    home.Opened<RegisterAccountDialog>()->OK->Invoke();
    // The greeting takes the place of this evening's call, so the news of the level he won is
    // heard after the next fight.
    EXPECT_EQ(home.Hear(), "PhoneFirstUse");
    EXPECT_EQ(home.Hear(), "");
    home.FightAgain();
    EXPECT_EQ(home.Hear(), "SaintAgnes");
}

} // namespace
} // namespace Dusktide
