#pragma once

#include "engine/core/Signal.h"
#include "framework/core/KorvaneFrameworkComponent.h"
#include "levels/RunTimeGoal.h"
#include "playerdata/PictorialBook.h"

#include <map>
#include <set>

namespace Dusktide {

struct LevelDataConfig;

struct PictorialBookPara {
    PictorialBookType Type;
    int Id;
    friend auto operator<=>(const PictorialBookPara&, const PictorialBookPara&) = default;
};

// Plays the goals of the level and decides its battle.
class GoalComponent : public KorvaneFramework::Runtime::KorvaneFrameworkComponent {
public:
    std::vector<RunTimeGoalPtr> CurrentGoalDataList; // in the order in which they started
    std::vector<RunTimeGoalPtr> FinishGoalDataList;  // decided ones, a moment later
    std::string SceneType;
    const Dusktide::LevelDataConfig* LevelDataConfig = nullptr; // none outside of levels
    float LevelTime = 0;                                        // seconds that decide the stages
    float RemainStageTime = -1;
    int CurrentStage = 0; // 0 gold, 1 silver, 2 copper, -1 none left
    std::map<std::string, GoalBindDataPtr> GoalBindEntity;
    std::function<void()> OnLevelLoad, OnLevelComplete, OnLevelFailed, OnRestartAdsReward;
    std::set<PictorialBookPara> PictorialBookParas; // whom the player has met in this level
    int AlreadyGet = 0;                             // currency drops that summons have brought
    std::map<int, int> SpawnCount;                  // summons of each unit
    bool NeedShowExitVideo = false;
    std::map<std::string, float> CustomGoalValues;

    // For the screen.
    Signal<> OnRefreshLevelName;                // another level
    Signal<const RunTimeGoalPtr&> OnAddMission; // a goal has started
    Signal<> OnRefreshMission;                  // goals were looked at
    Signal<> OnDestroyAllMission;
    Signal<const RunTimeGoalPtr&, const GoalBindDataPtr&, Entity> OnAddIndicator; // for an entity that came later

    void Launcher() override;
    void ResetLevelGoal();
    void SetLevelDataConfig(const Dusktide::LevelDataConfig& level, const std::string& sceneType);
    const Goal* FindGoal(std::string_view id) const;
    void AddGoal(const Goal& goal);
    void AddToGoal(const std::string& subGoalId, Entity entity);
    void SetDirty(int runTimeId);
    void RestartStage(); // somebody mighty has appeared: the player gets the time of the stage back
    void AddToPictorialBookParas(PictorialBookPara met) { PictorialBookParas.insert(met); }
    float GetGoalValue(const std::string& key) const;

    // The battle's beginning and end.
    void BattleStart();
    void BattleSuccess();
    void BattleFailed(const std::string& reason);
    void EndLevel(std::function<void()> onComplete = {});
    void EndLevelAndGoToMotherBase(std::function<void()> onComplete = {});
    void EndLevelAndGoToMap(std::function<void()> onComplete = {});
    void RestartLevel();
    void HandleExitVideoAd();

    // Gives the player what it says. False when there was nothing to give.
    static bool InvokeReward(const GoalReward& reward);

protected:
    void OnUpdate() override;

private:
    bool CheckGoal(RunTimeGoal& goal);
    void InvokeResult(const RunTimeGoal& goal, const GoalResult& result);
    void PutAway(const RunTimeGoalPtr& goal);
    void UpdateStage();
    void BeginFighting();
    void BattleFinish();
    void BattleExit();
    void LevelComplete(std::vector<GoalReward> rewards, std::vector<int> expFullZombies);
    void LevelFailed(const std::string& reason);
    std::vector<RunTimeGoalPtr> AllGoals() const;

    int GoalIndex = 0;
    Value NextCheckGoalTime{1};
};
REFLECT_DERIVED(GoalComponent, KorvaneFramework::Runtime::KorvaneFrameworkComponent, NeedShowExitVideo)

} // namespace Dusktide
