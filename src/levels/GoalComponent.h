#pragma once

#include "engine/core/Signal.h"
#include "framework/core/KorvaneFrameworkComponent.h"
#include "levels/RunTimeGoal.h"
#include "playerdata/phone/PictorialBook.h"

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

namespace Dusktide {

struct LevelDataConfig;
struct UnitDataConfig;

// The goals of the level that is played.
struct GoalProgress {
    std::vector<RunTimeGoalPtr> CurrentGoalDataList; // in the order in which they started
    std::vector<RunTimeGoalPtr> FinishGoalDataList;  // decided ones, a moment later
    std::map<std::string, GoalBindDataPtr> GoalBindEntity;
    float RemainStageTime = -1;
    int CurrentStage = 0; // 0 gold, 1 silver, 2 copper, -1 none left
    std::function<void()> OnBeforeStart, OnLevelLoad, OnLevelComplete, OnLevelFailed, OnRestartAdsReward;
    std::vector<PictorialBookPara> PictorialBookParas; // whom the player has met in this level, and with what
    int GoalIndex = 0;                                 // the next RunTimeId
    Value NextCheckGoalTime{1};
};

// Plays the goals of the level, until they decide its battle.
class GoalComponent : public KorvaneFramework::Runtime::KorvaneFrameworkComponent, public GoalProgress {
public:
    // For the screen.
    Signal<> OnRefreshLevelName;                // another level
    Signal<const RunTimeGoalPtr&> OnAddMission; // a goal has started
    Signal<> OnRefreshMission;                  // goals were looked at
    Signal<> OnDestroyAllMission;
    Signal<const RunTimeGoalPtr&, const GoalBindDataPtr&, Entity> OnAddIndicator; // for an entity that came later
    Signal<Entity, const UnitDataConfig&> OnBoss;                                 // has appeared

    void Launcher() override;
    void ResetLevelGoal() { static_cast<GoalProgress&>(*this) = {}; }
    void SetLevelDataConfig(const LevelDataConfig& level);
    const Goal* FindGoal(std::string_view id) const;
    void AddGoal(const Goal& goal);
    void AddToGoal(const std::string& subGoalId, Entity entity);
    void SetDirty(int runTimeId);
    void RestartStage(); // somebody mighty has appeared: the player gets the time of the stage back
    void AddToPictorialBookParas(PictorialBookPara met) {
        if (std::ranges::count(PictorialBookParas, met) == 0) PictorialBookParas.push_back(met);
    }
    void Meet(int unitId); // an enemy, with the weapon that he always has
    float GetGoalValue(const std::string& key) const;
    std::vector<RunTimeGoalPtr> AllGoals() const;
    std::optional<float> LeftOfNight() const; // seconds until time loses the battle, once no better stage is left

    bool NeedShowExitVideo = false; // the next way out of a level shows a film
    void HandleExitVideoAd();

    // Gives the player what it says. False when there was nothing to give.
    static bool InvokeReward(const GoalReward& reward);

protected:
    void OnUpdate() override;

private:
    bool CheckGoal(RunTimeGoal& goal);
    void InvokeResult(const RunTimeGoal& goal, const GoalResult& result);
    void PutAway(const RunTimeGoalPtr& goal);
    bool IsClockStopped() const;
    void UpdateStage();
};
REFLECT_DERIVED(GoalComponent, KorvaneFramework::Runtime::KorvaneFrameworkComponent, NeedShowExitVideo)

} // namespace Dusktide
