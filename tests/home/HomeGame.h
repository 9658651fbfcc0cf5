/*
 * Brings a test to a home that is up and running: the constructor writes the player's data first
 * and then calls Enter, which ends the current level and waits for the home controller.
 */
#pragma once

#include "home/MotherBaseController.h"
#include "home/MotherBaseEmptyBuilding.h"
#include "levels/LevelGame.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

// The player at home, with these areas.
struct HomeGame : LevelGame {
    explicit HomeGame(std::vector<MotherBaseAreaSwitchType> areas) {
        Player().AnalyzeData.Enable = true;
        Player().AnalyzeData.EventKey("HasMotherBase", true);
        Player().AnalyzeData.EventKey("EscapePrison", true);
        Player().MotherBaseAreaEnableList = std::move(areas);
        Enter();
    }
    // Tests call this again after changing data that home is built from. Objects found before may
    // be gone afterwards.
    static void Enter() {
        EXPECT_TRUE(Until([] { return Game::MainHUD != nullptr; }));
        LevelSystem::EndLevel();
        LevelSystem::EndChange();
        LevelSystem::EnterMotherBase();
        EXPECT_TRUE(Until([] { return MotherBaseController::Current() != nullptr; }));
        Frames(2);
    }
    static MotherBaseEmptyBuilding* Site(MotherBaseBuildingType building) {
        return MotherBaseController::Current()->FindSite(building);
    }
    // Null while no T is on the HUD.
    template <class T> static T* Opened() { return Game::HUD->Owner().GetInChildren<T>(); }
};

} // namespace Dusktide
