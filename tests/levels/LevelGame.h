#pragma once

#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/units/UnitData.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/app/Application.h"
#include "engine/app/MainThread.h"
#include "engine/app/Platform.h"
#include "engine/assets/Assets.h"
#include "framework/PlayerFolder.h"
#include "game/BattleFrame.h"
#include "game/CenterControlComponent.h"
#include "levels/BattleFlow.h"
#include "levels/GoalComponent.h"
#include "levels/LevelSystem.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/levels/LevelDataConfig.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace Dusktide {

// The whole game without a screen, with a new player and a quiet street to play in. The test says what its goals are.
struct LevelGame : PlayerFolder {
    static constexpr float FrameTime = 1.0f / 30;
    BattleWorld Battle;
    LevelDataConfig Level;

    LevelGame() {
        Platform::SetLanguage(SystemLanguage::English);
        Assets::LoadScene("Scene/Title.scene");
        EXPECT_TRUE(Until([] { return Object::Root().Find("Title") != nullptr; }));
        Object::Root().Find("Title")->Destroy();
        if (UserData::HasInstance()) UserData::Instance().Dispose();
        UserData::Instance().HasSawOpening = true;
        Game::CenterControl->Login(nullptr);
        Level.Id = 4;
        Level.Scene = "Scene/Level/QuietStreet.scene";
        for (const char* target : {"barricade", "houses", "upper"}) // that the street has
            Level.Goals.emplace_back().SubGoals = {{target, "", GoalType::KillTarget, {}}};
    }
    ~LevelGame() {
        MainThread::WaitForExpected(); // what is on its way belongs to this player
        MainThread::Run();
        LevelSystem::EndLevel();
        LevelSystem::EndChange();
        LevelAttempt::Current().IsLevelStart = LevelAttempt::Current().IsInLevel = false;
        Application::Close();
        TimeSystem::Resume(); // a hint may have stopped it
        Game::Forget();
    }

    static void Frames(int count = 1) {
        while (count-- > 0) {
            MainThread::WaitForExpected();
            Application::Frame(FrameTime, false);
        }
    }
    static void Seconds(float battleTime) {
        Frames(static_cast<int>(std::ceil(battleTime / (FrameTime * TimeSystem::GameTimeScale()))));
    }
    template <class Condition> static bool Until(const Condition& condition, int frames = 600) {
        while (frames-- > 0 && !condition()) Frames();
        return condition();
    }

    static GoalComponent& Goals() { return *Game::Goal; }
    static UserData& Player() { return UserData::Instance(); }
    static std::unique_ptr<UserData> Saved() { // as whoever closes the game now finds himself again
        SavedPlayer saved = PlayerSave::LoadUserData(Player().PlayerId);
        if (!saved) throw std::runtime_error("nothing is saved");
        return std::move(saved.Object);
    }

    // A goal that starts with the battle. What it leads to: LevelSuccess unless said.
    Goal& AddGoal(const std::string& id, std::vector<SubGoal> subGoals) {
        Goal& goal = Level.Goals.emplace_back();
        goal.Id = goal.Name = id;
        for (const SubGoal& subGoal : subGoals) goal.SuccessCondition.push_back(subGoal.Id);
        goal.SubGoals = std::move(subGoals);
        goal.SuccessfulResult.emplace_back();
        Level.DefaultGoal.push_back(id);
        return goal;
    }
    void Start(LevelSystem::StartLevelEvent event = {}, Difficulty difficulty = Difficulty::Normal) {
        LevelSystem::StartLevel(Level, std::move(event), difficulty);
        EXPECT_TRUE(Until([] { return LevelAttempt::Current().IsInLevel; }));
    }
    // As the player's way out: when the curtain has opened, or the result is shown.
    static void Leave() {
        Frames(60);
        BattleFlow::EndLevel();
        EXPECT_TRUE(Until([] { return !LevelAttempt::Current().Level; }));
    }
    static void Kill(const std::vector<Entity>& units) {
        for (const Entity unit : units) World::Current().Append(unit, DamageEvent{.Damage = 1e6f});
        Frames(2);
    }
    static std::vector<Entity> Humans() { return World::Current().Entities(With<UnitData, HumanData>, Without<Dead>); }
};

} // namespace Dusktide
