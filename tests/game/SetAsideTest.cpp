/*
 * Checks that going to the background saves the player in the middle of a battle, though not
 * before the prison has been escaped.
 */
#include "levels/LevelGame.h"

#include "playerdata/save/PlayerSave.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(SetAside, WhatABattleHasBroughtSoFarIsKept) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    game.Frames(60);
    const std::string id = game.Player().PlayerId;
    const auto bloodAfter = [&](double blood) {
        game.Player().SetCurrencyValue(CurrencyType::Blood, blood);
        // Leaving for the background is what saves; coming back lets the game go on.
        Application::SetInBackground(true);
        Application::SetInBackground(false);
        const SavedPlayer saved = PlayerSave::LoadUserData(id);
        // -1 stands for no save at all.
        return saved ? saved->GetCurrencyValue(CurrencyType::Blood) : -1;
    };
    EXPECT_EQ(bloodAfter(123), -1) << "in the prison, whose strength is only lent";
    game.Player().AnalyzeData.Enable = true;
    // With the escape on record, the same steps do write a save.
    game.Player().AnalyzeData.EventKey("EscapePrison", true);
    EXPECT_EQ(bloodAfter(234), 234);
}

} // namespace
} // namespace Dusktide
