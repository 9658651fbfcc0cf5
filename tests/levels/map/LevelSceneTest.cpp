/*
 * Checks the level map and the way from its signs into a level's dialog. The map draws signs for
 * levels and lines between them from what the player has unlocked and won, and shows the first
 * chapter step by step. A sign opens LevelDialog unless a loading screen is up, and the dialog
 * fills its reward slots as they load. Maps made by hand are attached to Object::Root() and are
 * destroyed at the end of their test.
 */
#include "levels/map/LevelScene.h"

#include "levels/LevelGame.h"
#include "levels/dialogs/LevelDialog.h"
#include "playerdata/TestPlayer.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/RewardItemSlot.h"
#include "ui/hud/HUDComponent.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(LevelScene, DrawsLinesFromWonLevelsToThoseThatCanBePlayed) {
    UserData& player = NewPlayer();
    Object& object = Object::Root().AddChild("LevelMap");
    auto& map = object.Add<LevelScene>();
    map.Map = &object.AddChild("Map");
    const LevelDataConfig& roadBlock = *ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(2);
    const struct {
        std::vector<int> Unlocked, Won;
        int Lines, AllLines; // of the road block; the second as testers see them
    } cases[] = {{{2}, {}, 0, 0}, {{2}, {2}, 0, 1}, {{2, 3}, {2}, 1, 1}, {{2, 3}, {2, 3}, 1, 1}};
    // A line needs the level at its start to be won and the one at its end to be unlocked. In the
    // second case level 3 is still locked, so the player sees no line and testers see one; without
    // the win even they see none.
    for (const auto& [unlocked, won, lines, allLines] : cases) {
        player.UnlockLevelIds = unlocked;
        // The player is shared by the cases, so an earlier win would otherwise count in the next
        // one.
        player.CompleteLevelDetailDic.clear();
        for (const int id : won) player.CompleteLevelDetailDic[id] = {};
        EXPECT_EQ(map.GenerateLevelLine(roadBlock), lines);
        EXPECT_EQ(map.GenerateLevelLine(roadBlock, true), allLines);
    }
    object.Destroy();
}

TEST(LevelScene, ShowsTheFirstChapterAsAFilm) {
    LevelGame game;
    game.Start();
    game.Leave();
    Object& object = Object::Root().AddChild("LevelMap");
    auto& map = object.Add<LevelScene>();
    map.Map = &object.AddChild("Map");
    map.Start(map.CreateLevel());
    // Counts by the beginning of the name, so "Level" takes in the signs as well as the lines.
    const auto count = [&](const char* type) {
        int found = 0;
        for (const Object* child : map.Map->Children()) found += child->Name.starts_with(type);
        return found;
    };
    game.Seconds(2.5f);
    EXPECT_EQ(count("Level"), 6) << "three signs, and a line from each of them";
    game.Seconds(14);
    EXPECT_EQ(count("Level"), 27);
    object.Destroy();
}

// Or he could attack from home, and the battle would be fought among his own buildings.
TEST(LevelScene, OpensNoLevelForAPlayerWhoIsOnHisWayHome) {
    LevelGame game;
    game.Start();
    game.Leave();
    game.Player().UnlockLevelIds = {2};
    LevelScene::SetLevelMapVisible(true);
    game.Frames(10);
    Sign* sign = LevelScene::Current->Owner().GetInChildren<Sign>();
    ASSERT_TRUE(sign);
    const auto dialog = [] { return Game::HUD->DialogRoot->GetInChildren<LevelDialog>(); };
    // Stands for the way home: while this stage is loading, a click on a sign must open nothing.
    Game::HUD->Loading->Show(LoadingStageType::Map);
    sign->ShowLevelDialog();
    game.Frames(10);
    EXPECT_FALSE(dialog());
    Game::HUD->Loading->Hide(LoadingStageType::Map);
    game.Frames(60);
    // The refused click must not leave its mark on the sign, which would keep the next one from
    // opening the dialog.
    EXPECT_FALSE(sign->HasClick()) << "the sign would be dead";
    sign->ShowLevelDialog();
    game.Frames(10);
    EXPECT_TRUE(dialog());
}

TEST(LevelDialog, ShowsTheRewardsOfTheModeThatIsChosenWhileTheyAreLoading) {
    LevelGame game;
    game.Player().CurrentChapterIndex = 1; // so that this level can be played in hard mode
    game.Player().CompleteLevelDetailDic[game.Level.Id] = {0, 60};
    game.Level.RewardPreview = {{GoalReward::GetGoalReward(CurrencyType::Money, 1)}};
    // Two copies of the one reward, not a reward made from the number 2, so that the modes differ
    // in their number of slots.
    game.Level.HardRewardPreview = {2, game.Level.RewardPreview[0]};
    const LevelDataConfig* level = &game.Level;
    Ref<LevelDialog> dialog;
    Dialog::OpenDialog<LevelDialog>(level, [&](LevelDialog& opened) {
        dialog = &opened;
        // Switches as soon as the dialog is handed over, while the slot of normal mode may still
        // be loading. If that slot came in late, there would be 1 + 2 = 3 instead of 2.
        opened.Owner().Find<Button>("Dialog/SwitchMode")->Invoke();
    });
    game.Frames(10);
    ASSERT_TRUE(dialog && dialog->IsHardMode);
    EXPECT_EQ(dialog->Owner().Find("Dialog/Reward")->GetAllInChildren<RewardItemSlot>().size(), 2u);
}

} // namespace
} // namespace Dusktide
