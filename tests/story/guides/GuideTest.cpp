/*
 * Runs small talks made of guide commands inside a running home and watches how they end. A test
 * starts a talk with Begin, lets frames pass with Until, and looks at the dark mask, the hint and
 * the reference to the flowchart, which goes empty once the talk is over. Between frames it hides
 * a target, taps, skips or closes a window. The last test plays a level of the first chapter twice
 * and reads the save after the victory.
 */
#include "story/guides/GuideCommands.h"

#include "home/HomeGame.h"
#include "home/team/EditTeamWindow.h"
#include "levels/hud/Main.h"
#include "playerdata/save/PlayerSave.h"
#include "story/flowchart/Flowchart.h"
#include "story/guides/GuideHint.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/StoryLock.h"
#include "ui/widgets/UIGetTouch.h"

namespace Dusktide {
namespace {

// Ids of the two skills that FirstUseSkill hands over; the test below expects them in SkillA and
// SkillB, in this order.
constexpr int Bell = 1, PickMeUp = 3;

struct Lesson : HomeGame {
    Lesson() : HomeGame({MotherBaseAreaSwitchType::BloodBuilding}) {}

    // Nothing when it is over, however it went.
    Ref<Flowchart> Begin(const char* talk) {
        // The lock ends with this method, so it covers the making of the flowchart and not its
        // run.
        const StoryLock lock;
        auto& flow = Game::HUD->StoryRoot->AddChild("Lesson").Add<Flowchart>();
        flow.Content = std::make_shared<const Talk>(Talk::Read(talk, "Test"));
        return &flow;
    }
    static GuideHint* Hint() { return FindInScene<GuideHint>(); }
    static bool IsDark() { return Game::HUD->CommonMask->IsActive(); }
};

TEST(Guide, GoesOnWhenWhatItShowsIsMissingGoesAwayOrIsLocked) {
    Lesson lesson;
    const Ref<Flowchart> missing = lesson.Begin("> ChangeMaskPosition target=Nowhere/Button content=Tap.");
    EXPECT_TRUE(lesson.Until([&] { return !missing; }));
    EXPECT_FALSE(lesson.IsDark());

    // The two cases below share this talk and this button, so each has to start from a button that
    // is visible.
    const char* lookAtTheMap = "> ChangeMaskPosition target=Menu/Bar/LevelMap textAnimTime=0 content=Tap.";
    const Ref<Flowchart> leaving = lesson.Begin(lookAtTheMap);
    ASSERT_TRUE(lesson.Until([&] { return lesson.IsDark(); }));
    // The hidden object is two levels above the button, whose own active flag stays as it is. The
    // guide has to notice that its target is out of sight through a parent.
    Object* bar = Game::MainHUD->LevelMapButton->Owner().Parent()->Parent();
    bar->SetActive(false);
    EXPECT_TRUE(lesson.Until([&] { return !leaving; }));
    EXPECT_FALSE(lesson.IsDark());
    bar->SetActive(true);

    Game::MainHUD->LevelMapButton->Interactable = false;
    const Ref<Flowchart> locked = lesson.Begin(lookAtTheMap);
    ASSERT_TRUE(lesson.Until([&] { return lesson.IsDark(); }));
    lesson.Frames(10);
    // The button takes no tap while it is locked, so a guide that insisted on it would hold the
    // player for good. A tap beside it has to be enough.
    EventSystem::Press(1, {100, 1000}); // anywhere
    EventSystem::Release(1, {100, 1000});
    EXPECT_TRUE(lesson.Until([&] { return !locked; }));
    // Checked after the third talk, this covers all three: a lock left behind by one of them would
    // still be held here.
    EXPECT_FALSE(StoryLock::Holds(StoryLock::Everything));
}

TEST(Guide, DoesntWaitForWhatIsLeftOutWhereItWouldStand) {
    Lesson lesson;
    ASSERT_TRUE(lesson.Until([] { return Game::HUD->Loading->IsOpen(); }));
    const Ref<Flowchart> flow = lesson.Begin("> ChangeMaskPosition target=Menu/Bar/MotherBase content=Tap.");
    // The limit of 30 is the point of the check: the talk must end almost at once and not wait as
    // it may for a target that is only late.
    EXPECT_TRUE(lesson.Until([&] { return !flow; }, 30)) << "who is at home doesn't go there";
}

TEST(Guide, LeavesNoHintBehindForWhatItCouldNotShow) {
    Lesson lesson;
    lesson.Begin("> ChangeMaskPosition target=Nowhere/Button content=Tap.\n"
                 "> ChangeMaskPosition target=Menu/Bar/LevelMap content=Tap.");
    ASSERT_TRUE(lesson.Until([&] { return lesson.IsDark(); }));
    // The first step finds no target and the second one does. Two hints here would mean that the
    // first step left its own under the mask.
    EXPECT_EQ(Game::HUD->CommonMask->GetAllInChildren<GuideHint>().size(), 1u);
}

TEST(Guide, WaitsForTheWindowThatItsLastStepHasOpened) {
    Lesson lesson;
    lesson.Begin("> ChangeMaskPosition target=Menu/Bar/EditTeam textAnimTime=0 content=Tap.\n"
                 "> ChangeMaskPosition target=EditTeamWindow/ExitButton content=Tap.");
    // Looks the hint up anew at each call, since the steps come and go, and gives nothing while
    // there is none.
    const auto tap = [&] { return lesson.Hint() ? lesson.Hint()->Spot->Get<UIGetTouch>()->OnClickAction : nullptr; };
    ASSERT_TRUE(lesson.Until([&] { return tap() != nullptr; }));
    // The delay is shared by whatever loads, so it is raised for this one window and put back at
    // once. The window is then already on its slow way when the tap of the first step asks for it.
    Assets::MostDelay = 2000; // on a very slow phone
    Windows::OpenWindowsAsync<EditTeamWindow>();
    Assets::MostDelay = 0;
    tap()();
    // The limit has to stay above the delay of 2000, or the test would give up before the window
    // can be there.
    ASSERT_TRUE(lesson.Until([] { return Windows::IsActive<EditTeamWindow>(); }, 2100));
    EXPECT_TRUE(lesson.Until([&] { return lesson.Hint() && lesson.IsDark(); }, 60)) << "it has given up";
}

TEST(Guide, IsSkippedWhole) {
    Lesson lesson;
    const Ref<Flowchart> flow = lesson.Begin("> ChangeMaskPosition target=Main/Settings content=Tap.\n"
                                             "> ChangeMaskPosition target=Menu/Bar/LevelMap content=Tap.\n"
                                             "> FirstUseTeam content=Drag.");
    ASSERT_TRUE(lesson.Until([&] { return lesson.IsDark() && lesson.Hint(); }));
    lesson.Hint()->Skip->Clicked.Raise();
    EXPECT_TRUE(lesson.Until([&] { return !flow; }, 30));
    EXPECT_FALSE(lesson.IsDark());
    // The third step is about this window. That it stays closed shows that skipping ends the talk
    // and doesn't merely go on to the next step.
    EXPECT_FALSE(Windows::IsActive<EditTeamWindow>());
}

TEST(Guide, OffersNoWayRoundTheBuildingThatNobodyLeavesWithout) {
    Lesson lesson;
    ASSERT_TRUE(lesson.Until([] { return Game::HUD->Loading->IsOpen(); }));
    // Nothing reads the handle again, but it is held to the end of the test, while the talk runs.
    const AssetHandle play = Flowchart::Play("Dialogue/Content/Chapter_1/FirstBuild.talk");
    ASSERT_TRUE(lesson.Until([&] { return lesson.IsDark() && lesson.Hint(); }));
    EXPECT_FALSE(lesson.Hint()->Skip->Owner().IsActive());
}

TEST(Guide, OnTeamsEndsWithItsWindow) {
    Lesson lesson;
    lesson.Player().UnlockZombie(10005);
    const Ref<Flowchart> flow = lesson.Begin("> FirstUseTeam content=Drag.");
    ASSERT_TRUE(lesson.Until([&] { return lesson.Hint(); }));
    Windows::CloseWindows<EditTeamWindow>();
    EXPECT_TRUE(lesson.Until([&] { return !flow; }));
    EXPECT_FALSE(lesson.Hint());
}

TEST(Guide, OnTeamsKeepsItsWindowOpenUntilItCanBeRead) {
    Lesson lesson;
    lesson.Player().UnlockZombie(10005);
    const StoryLock lock;
    Windows::OpenWindowsAsync<EditTeamWindow>();
    ASSERT_TRUE(lesson.Until(&Windows::IsActive<EditTeamWindow>));
    lesson.Begin("> FirstUseTeam content=Drag.");
    // Asks whether the exit button would take a tap where it stands now. It reads the active
    // window without a check, so it may only be called while that window is open.
    const auto canLeave = [] {
        return CanvasGroup::AllowsInteraction(Windows::Active<EditTeamWindow>()->ExitButton->Owner());
    };
    // Waits for whichever comes first, the free button or the hint. If the button were free first
    // there would be no hint yet, and the next check would fail. The last one makes sure that the
    // button is freed in the end.
    EXPECT_TRUE(lesson.Until([&] { return canLeave() || lesson.Hint(); }));
    EXPECT_TRUE(lesson.Hint()) << "he would leave without the lesson";
    EXPECT_TRUE(lesson.Until(canLeave));
}

// The battle in which they come may be lost and begin anew, when the player has paid for more.
TEST(Guide, HandsSkillsAndFragmentsOverOnce) {
    Lesson lesson;
    UserData& player = lesson.Player();
    for (int time = 0; time < 2; ++time) {
        const Ref<Flowchart> flow = lesson.Begin("> FirstUseSkill\n> FirstUnLockDrawIdea");
        EXPECT_TRUE(lesson.Until([&] { return !flow; }));
        // After the first round Bell goes from level 1 to 2. The second round must neither set it
        // back to 1 nor turn the 5 fragments into 10.
        if (time == 0) player.UpgradeSkill(Bell);
    }
    EXPECT_EQ(player.GetSkillLevel(Bell), 2);
    EXPECT_EQ(player.EquipCharacterSkill.SkillA, Bell);
    EXPECT_EQ(player.EquipCharacterSkill.SkillB, PickMeUp);
    EXPECT_EQ(player.DrawIdeaFragments[DrawIdeaPerson::Girl], 5);
}

TEST(FirstChapter, LendsTheSameStrengthToEachTryAndTakesItBackWithTheVictory) {
    LevelGame game;
    const LevelDataConfig& prison = *ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(26);
    UserData& player = game.Player();
    // Reads the running attempt and not the player, because the strength is only lent to the
    // attempt.
    const auto summons = [&] { return LevelAttempt::Current().GetStatValue(StatType::AdditionalSummon); };
    for (int attempt = 0; attempt < 2; ++attempt) {
        LevelSystem::StartLevel(prison);
        ASSERT_TRUE(game.Until([&] { return summons() > 0; }));
        EXPECT_EQ(summons(), 1);
        EXPECT_EQ(player.GetSelectTeam().UnitIds[0], 10007);
        // Only the first attempt is abandoned; the second has to go on, to be won below. Had the
        // loan been added again, summons would be 2 by then.
        if (attempt == 0) game.Leave();
    }
    ASSERT_TRUE(game.Until([] { return Game::HUD->Loading->IsOpen(); }));
    BattleFlow::BattleSuccess();
    // Loads the save from its store instead of asking the player in memory, so it sees what the
    // next start of the game would see: the first unit is 10000 again and no longer the lent
    // 10007.
    const auto saved = PlayerSave::LoadUserData(player.PlayerId);
    ASSERT_TRUE(saved && saved->GetCompleteLevelDetail(prison.Id));
    EXPECT_EQ(saved->GetSelectTeam().UnitIds[0], 10000);
    EXPECT_EQ(saved->GetStatValue(StatType::AdditionalSummon), 0);
}

} // namespace
} // namespace Dusktide
