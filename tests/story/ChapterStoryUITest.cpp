/*
 * Checks the list of story goals in the main HUD: how a finished row is struck out, and which rows
 * are shown as the chapter goes on. The tests wait for the HUD, mark stories as done in the
 * player's data, call Refresh and read the rows under MainStoryRoot. Rows stay in the list when
 * they aren't needed, so only the active ones count as shown.
 */
#include "story/chapters/ChapterStoryUI.h"

#include "levels/LevelGame.h"
#include "levels/hud/Main.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {
namespace {

TEST(ChapterStoryUI, StrikesOutEachLineAsFarAsItsWordsReach) {
    LevelGame game;
    ASSERT_TRUE(game.Until([] { return Game::MainHUD; }));
    const Ref<Object> rowTemplate = Game::MainHUD->Owner().Find<ChapterStoryUI>("ChapterStory")->MainStoryItem;
    const std::string story = ConfigComponent::Get<ChapterDatabase>()->ChapterStories[0].MainStories[0].Id;
    // Cloned beside its template, so that it gets the same parent and so the same width to wrap
    // its words in.
    auto& row = *rowTemplate->Clone(*rowTemplate->Parent()).Get<MainStoryItem>();
    row.Owner().SetActive(true);
    row.Init({story, true});

    std::vector<const RectTransform*> strokes;
    for (Object* stroke : row.CompleteLine->Children()) strokes.push_back(stroke->Rectangle);
    // This story's text takes two lines, and each line has a stroke of its own.
    ASSERT_EQ(strokes.size(), 2u) << row.Content->Content;
    // The strokes come from top to bottom, and each ends where its words end: the upper one has
    // the greater Y and, with the longer line, the greater X.
    EXPECT_GT(strokes[0]->AnchorMax.Y, strokes[1]->AnchorMax.Y);
    EXPECT_GT(strokes[0]->AnchorMax.X, strokes[1]->AnchorMax.X + 0.01f) << "the first line is the longer one";
}

TEST(ChapterStoryUI, SendsWhoHasDoneEverythingToTheMap) {
    LevelGame game;
    ASSERT_TRUE(game.Until([] { return Game::MainHUD; }));
    auto& list = *Game::MainHUD->Owner().Find<ChapterStoryUI>("ChapterStory");
    UserData& player = UserData::Instance();
    const std::vector<MainStory>& stories = ConfigComponent::Get<ChapterDatabase>()->ChapterStories[0].MainStories;
    player.CurrentChapterIndex = 0;
    for (const MainStory& story : stories) { // the last one isn't even unlocked before the others are done
        player.MainStoryDetails[story.Id] = {story.Id, true};
        list.Refresh();
        const Object& first = **list.MainStoryRoot->Children().begin();
        // Compared by address, which works because the loop refers to the elements of the vector
        // itself.
        const bool isLast = &story == &stories.back();
        // The row that points to the map must come up with the last story and not one earlier.
        EXPECT_EQ(first.IsActive() && first.Find<Text>("Content")->Content == "Look at the map.", isLast) << story.Id;
        int shown = 0;
        for (const Object* row : list.MainStoryRoot->Children()) shown += row->IsActive();
        EXPECT_EQ(shown, 1) << "what is done makes room";
    }
}

TEST(ChapterStoryUI, KnowsMoreThanWhatIsStruckOutWhenNoChapterFollows) {
    LevelGame game;
    ASSERT_TRUE(game.Until([] { return Game::MainHUD; }));
    auto& list = *Game::MainHUD->Owner().Find<ChapterStoryUI>("ChapterStory");
    UserData& player = UserData::Instance();
    const std::vector<ChapterStory>& chapters = ConfigComponent::Get<ChapterDatabase>()->ChapterStories;
    // The last chapter has none after it, so instead of the way to the map the list must show one
    // closing line, and nothing else.
    player.CurrentChapterIndex = static_cast<int>(chapters.size()) - 1;
    for (const MainStory& story : chapters.back().MainStories) player.MainStoryDetails[story.Id] = {story.Id, true};
    list.Refresh();
    std::vector<std::string> shown;
    for (const Object* row : list.MainStoryRoot->Children())
        if (row->IsActive()) shown.push_back(row->Find<Text>("Content")->Content);
    const char* after = "The story is told. Win an old place again, and a new night brings new raids.";
    EXPECT_EQ(shown, std::vector<std::string>{after});
}

} // namespace
} // namespace Dusktide
