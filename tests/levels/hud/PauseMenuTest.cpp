/*
 * Checks when the pause menu opens and who keeps the battle still meanwhile. A press on the button
 * or the return of the player asks for the menu, which may take a while to load. The battle has to
 * stand still from the request on, through loading, the menu and the observer that may follow it.
 * When the last of these ends, time goes on, unless something else had stopped it before. The
 * tests read this from GameTimeScale(), where 0 means still.
 */
#include "levels/LevelGame.h"

#include "battle/world/TimeSystem.h"
#include "engine/ui/Button.h"
#include "levels/dialogs/SpeedDoubleAdDialog.h"
#include "levels/hud/Main.h"
#include "ui/StoryLock.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"
#include "ui/settings/SettingDialog.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(PauseMenu, WaitsForWhoComesBackToABattleUnlessSomethingElseDoes) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    // Gives the menu time to load before counting, so a second one that was wrongly asked for
    // would be found too.
    const auto menus = [&] {
        game.Frames(20);
        return Game::HUD->DialogRoot->GetAllInChildren<SettingDialog>().size();
    };
    game.Start();
    game.Frames(60);
    Application::PlayerIsBack.Raise();
    Application::PlayerIsBack.Raise(); // and away and back, before it could open
    Game::MainHUD->SettingsButton->Invoke();
    // Two returns and a press were made before any frame ran, and together they may open one menu.
    ASSERT_EQ(menus(), 1u);
    EXPECT_EQ(TimeSystem::GameTimeScale(), 0);
    Application::PlayerIsBack.Raise();
    EXPECT_EQ(menus(), 1u);
    Game::HUD->DialogRoot->GetInChildren<SettingDialog>()->Dispose();
    EXPECT_EQ(menus(), 0u);
    EXPECT_GT(TimeSystem::GameTimeScale(), 0);

    {
        // The lock holds until the end of this block; the return must not be remembered and open
        // the menu later.
        const StoryLock story;
        Application::PlayerIsBack.Raise();
        EXPECT_EQ(menus(), 0u) << "somebody talks";
    }
    TipDialog::Show({TipType::Tip, "?", {{"!", {}}}});
    game.Frames(20);
    // A tip alone does not stop the battle, so an open dialog is no reason to leave the menu out.
    ASSERT_GT(TimeSystem::GameTimeScale(), 0);
    Application::PlayerIsBack.Raise();
    EXPECT_EQ(menus(), 1u) << "the fight would go on behind the other dialog";
}

TEST(PauseMenu, HoldsTheBattleHoweverSlowThePhoneIsButStartsNoneThatWaits) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    game.Frames(60);
    const auto menu = [] { return Game::HUD->DialogRoot->GetInChildren<SettingDialog>(); };
    const auto isStill = [] { return TimeSystem::GameTimeScale() == 0; };
    // The first round starts with the game already paused, and closing the menu must leave that
    // pause alone. The second lifts it and expects time to run again.
    for (const bool waits : {true, false}) {
        waits ? TimeSystem::Pause() : TimeSystem::Resume();
        // Raised for this one request, so that the menu is surely still loading at the first
        // check.
        Assets::MostDelay = 60;
        Game::MainHUD->SettingsButton->Invoke();
        Assets::MostDelay = 0;
        EXPECT_TRUE(isStill());
        ASSERT_TRUE(game.Until(menu));
        EXPECT_TRUE(isStill());
        menu()->Dispose();
        game.Frames(1);
        EXPECT_EQ(isStill(), waits);
    }
    Game::MainHUD->SettingsButton->Invoke();
    // Gives up a menu that is still loading; the pause taken for it must go too, or the battle
    // would stand still with nothing to close.
    Dialog::LeaveAll(); // before it comes
    game.Frames(1);
    EXPECT_FALSE(isStill());

    const auto offer = [] { return Game::HUD->DialogRoot->GetInChildren<SpeedDoubleAdDialog>(); };
    Dialog::OpenDialog<SpeedDoubleAdDialog>(); // and the menu before it comes
    Game::MainHUD->SettingsButton->Invoke();
    ASSERT_TRUE(game.Until([&] { return offer() && menu(); }));
    // The menu makes way for the observer, which takes over its pause. Closing the offer, which
    // was opened first, must not end that; Exit does.
    menu()->Observer->Invoke();
    game.Frames(5);
    offer()->Dispose();
    game.Frames(5);
    EXPECT_TRUE(isStill()) << "he looks around in peace";
    Game::MainHUD->Observer->Exit->Invoke();
    EXPECT_FALSE(isStill());
}

TEST(PauseMenu, EndsWithTheBattle) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    game.Frames(60);
    Game::MainHUD->SettingsButton->Invoke();
    BattleFlow::BattleSuccess(); // by the last blow before it opens
    // Opened by hand after the victory, to show that the end of the battle closes it as well.
    Game::MainHUD->Observer->SetActive(true);
    game.Frames(60);
    EXPECT_FALSE(Game::HUD->DialogRoot->GetInChildren<SettingDialog>());
    EXPECT_FALSE(Game::MainHUD->Observer->Owner().IsActive()) << "its buttons would come home with him";
    game.Leave();
    EXPECT_GT(TimeSystem::GameTimeScale(), 0);
}

TEST(PauseMenu, AsksNothingWhenAnotherFingerGoesOn) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    game.Frames(60);
    Game::MainHUD->SettingsButton->Invoke();
    const auto menu = [] { return Game::HUD->DialogRoot->GetInChildren<SettingDialog>(); };
    ASSERT_TRUE(game.Until(menu));
    // The menu is disposed of before any frame runs, so the question whether to leave has lost the
    // dialog it belongs to and must not appear.
    menu()->ExitLevel->Invoke();
    menu()->Dispose();
    game.Frames(20);
    EXPECT_FALSE(Game::HUD->DialogRoot->GetInChildren<TipDialog>());
}

} // namespace
} // namespace Dusktide
