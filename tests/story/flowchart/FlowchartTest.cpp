/*
 * Plays conversations through the event that starts them, and checks how they share the screen
 * with taps, menus and chapter titles. Tell starts a conversation and gives back a handle that
 * runs until the story is over, while the SayDialog in the scene shows how far it has come.
 * StoryLock must be held during the talk and free afterwards, even if there was nothing to tell.
 * The last test is about the chapter itself, whose closing events have to be made up for.
 */
#include "story/flowchart/Flowchart.h"

#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "framework/utility/Coroutine.h"
#include "levels/LevelGame.h"
#include "levels/LevelStory.h"
#include "levels/SceneComponent.h"
#include "story/chapters/ChapterEvents.h"
#include "story/chapters/ChapterTitle.h"
#include "story/events/StoryEvents.h"
#include "story/events/WorldEvents.h"
#include "story/flowchart/SayDialog.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/settings/SettingDialog.h"

namespace Dusktide {
namespace {

using KorvaneFramework::Runtime::Utility::Coroutine;

// The handle may be ignored, as several tests do that only watch the dialog.
RoutineHandle Tell(std::string address) {
    ShowFlowChat event;
    event.Flowchart = std::move(address);
    return Coroutine::Run(Event::RunEvent({std::make_shared<ShowFlowChat>(event)}));
}

TEST(Flowchart, LeadsTheStoryFromItsFirstWordToItsLast) {
    LevelGame game;
    const RoutineHandle story = Tell("Dialogue/Content/Chapter_1/PhoneFirstUse.talk");
    // Searched anew at each call, because the dialog is gone when the story ends and a kept
    // pointer would not tell.
    const auto dialog = [] { return FindInScene<SayDialog>(); };
    ASSERT_TRUE(game.Until([&] { return dialog() && !dialog()->Content->Content.empty(); }));
    EXPECT_TRUE(StoryLock::Holds(StoryLock::Hud));

    // Skipping passes over the words but has to stop at the choices.
    dialog()->Skip->Clicked.Raise();
    ASSERT_TRUE(game.Until([&] { return dialog()->Choices->IsActive(); })) << "nobody answers for the player";
    const auto answer = [&] { dialog()->Choices->GetAllInChildren<Button>().back()->Clicked.Raise(); };
    answer();
    // The first answer comes right after the choices appear and must not count. The same button
    // works ten frames later.
    EXPECT_FALSE(game.Until([&] { return !story.IsRunning(); }, 12)) << "a tap that was still meant for the words";
    game.Frames(10);
    answer();
    EXPECT_TRUE(game.Until([&] { return !story.IsRunning(); }));
    EXPECT_FALSE(StoryLock::Holds(StoryLock::Everything));
    EXPECT_FALSE(dialog());
}

TEST(Flowchart, LeavesChoicesOpenToWhoeverTapsOnAsThroughTheWordsBefore) {
    constexpr Float2 thumb{540, 120}, upperChoice{540, 270}; // it rests where the lower one comes up
    // Without a pause he moves to the upper choice, which counts at once as 0. With the pause he
    // taps where his thumb already was, and that counts as choice 1.
    for (const bool pauses : {false, true}) {
        LevelGame game;
        Tell("Dialogue/Content/Chapter_1/PhoneFirstUse.talk");
        const auto tap = [&](Float2 place) {
            EventSystem::Press(0, place);
            EventSystem::Release(0, place);
            game.Frames(20);
        };
        ASSERT_TRUE(game.Until([] { return FindInScene<SayDialog>(); }));
        // More taps than the words need. Those left over land where the lower choice is and must
        // choose nothing, hence the -1 below.
        for (int taps = 0; taps < 10; ++taps) tap(thumb);
        const auto& dialog = *FindInScene<SayDialog>();
        ASSERT_TRUE(dialog.Choices->IsActive());
        EXPECT_EQ(dialog.Chosen(), -1);
        if (pauses) game.Frames(20);
        tap(pauses ? thumb : upperChoice);
        EXPECT_EQ(dialog.Chosen(), pauses ? 1 : 0);
    }
}

TEST(Flowchart, WaitsUntilThePlayerHasClosedHisMenu) {
    LevelGame game;
    Assets::MostDelay = 30; // he has opened it, though nobody sees it yet
    const DialogHandle menu = Dialog::OpenDialog<SettingDialog>();
    // Only the menu is to come late. The delay is taken back before the conversation loads
    // anything.
    Assets::MostDelay = 0;
    Tell("Dialogue/Content/Chapter_1/PhoneFirstUse.talk");
    const auto dialog = [] { return FindInScene<SayDialog>(); };
    EXPECT_FALSE(game.Until(dialog, 60));
    // Shows that it was the open menu that held the conversation back.
    ASSERT_TRUE(*menu.IsOpen);
    FindInScene<SettingDialog>()->Dispose();
    EXPECT_TRUE(game.Until(dialog));
}

TEST(Flowchart, WaitsForTheTitleOfItsChapter) {
    LevelGame game;
    const auto chapter = std::make_shared<NewChapter>();
    chapter->Index = 1;
    Coroutine::Run(Event::RunEvent({chapter}));
    Tell("Dialogue/Content/Chapter_1/PhoneFirstUse.talk");
    const auto title = [] { return FindInScene<ChapterTitle>(); };
    const auto dialog = [] { return FindInScene<SayDialog>(); };
    // Ends with whichever comes first, so a dialog that overtakes the title does not go unnoticed.
    ASSERT_TRUE(game.Until([&] { return title() || dialog(); }));
    // If the dialog came while the title was still up, this wait would end too, and the next line
    // would fail.
    EXPECT_TRUE(game.Until([&] { return !title() || dialog(); }));
    EXPECT_FALSE(title());
    EXPECT_TRUE(game.Until(dialog));
}

TEST(Flowchart, ThatIsMissingLeavesNothingLocked) {
    LevelGame game;
    const RoutineHandle story = Tell("Dialogue/Nowhere.talk");
    EXPECT_TRUE(game.Until([&] { return !story.IsRunning(); }));
    EXPECT_FALSE(StoryLock::Holds(StoryLock::Everything));
}

// Without it nobody would ever come further: it opens the next level.
TEST(LevelStory, BeginsAChapterAgainThatWasCutShort) {
    LevelGame game;
    const auto begin = std::make_shared<AddTag>();
    begin->Tag = "begun";
    // Replaces the closing events of chapter 0 in the loaded table by one that leaves a tag, so
    // the test can see whether they ran.
    const_cast<ChapterDatabase&>(*ConfigComponent::Get<ChapterDatabase>()).ChapterStories[0].OnMainStoriesComplete = {
        begin};
    UserData& player = game.Player();
    player.AnalyzeData.Enable = true;
    // The player already stands in chapter 1 but has no trace of the events that should have led
    // there.
    player.CurrentChapterIndex = 1; // saved while its title was seen
    const auto isBegun = [&] { return player.TagList.contains("begun"); };
    SceneComponent::OnEnterMap();
    EXPECT_TRUE(game.Until(isBegun));
    // Cleared so that a second run would show. Entering the map again must not repeat the events.
    player.TagList.clear();
    SceneComponent::OnEnterMap();
    EXPECT_FALSE(game.Until(isBegun, 30));
}

} // namespace
} // namespace Dusktide
