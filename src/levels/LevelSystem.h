#pragma once

#include "engine/assets/Assets.h"
#include "engine/core/Signal.h"
#include "engine/ecs/ParallelQueue.h"
#include "engine/ecs/System.h"
#include "playerdata/CompleteLevelDetail.h"

#include <functional>

namespace Dusktide {

using namespace Engine;

struct LevelDataConfig;
struct MultiStageGoal;

// One try at a level, from its start until it is left. Whatever answers later is bound to it and dropped with it.
struct LevelAttempt : Tracked {
    bool IsDecided = false; // won or lost, which happens once
};

// Brings a level's scene in and takes it away, and keeps the books of its battle.
class LevelSystem final : public System {
public:
    // The battle that runs, or the last one until the next begins.
    struct AnalyzeData {
        float TotalTime = 0; // seconds on the battle's clock
        int SummonCount = 0;
        float EnergyCost = 0;
        int KillCount = 0;
        const MultiStageGoal* BestStage = nullptr; // that was reached; none before the end
        int BestStageIndex = 0;                    // as in CompleteLevelDetail::Stage

        std::pair<int, int> GetLevelTime() const; // minutes and seconds
    };
    struct AnalyzeEndLessData {
        int EndWave = 0;
        bool IsBreakHighestRecord = false;
    };
    static AnalyzeData LevelAnalyzeData;
    static AnalyzeEndLessData LevelAnalyzeEndLessData;
    static void AddSummonCount(int count) { LevelAnalyzeData.SummonCount += count; }
    static void AddEnergyCost(float energy) { LevelAnalyzeData.EnergyCost += energy; }

    // Who lives, and how many humans have been killed.
    static inline int HumanCount = 0, ZombieCount = 0, DeadCount = 0;
    static inline int EnemyCount = 0, PlayerEntityCount = 0;
    static inline Signal<> OnCountsChanged;

    // What the one who starts a level wants to know of it.
    struct StartLevelEvent {
        std::function<void()> OnBeforeStart, OnLoadComplete, OnLevelComplete, OnLevelFailed;
    };
    // Ignored while another level is on its way in or out. "normal", "hard" or "challenge".
    static void StartLevel(const LevelDataConfig& level, StartLevelEvent event = {}, std::string sceneType = "normal");
    static void
    EndLevel(const std::function<void()>& onComplete = {}); // GoalComponent::EndLevel is the player's way out
    // Until there is a home base, the map takes its place.
    static void EnterMotherBase(const std::function<void()>& onComplete = {});
    static LevelAttempt* Attempt() { return s_Attempt.get(); }
    static Object* CurrentScene() { return CurrentMap.Data ? CurrentMap.Instance() : nullptr; }

    // From the moment a level is asked for or left until the player sees the next thing.
    static bool BeginChange(std::string_view what); // false when another change is under way
    static void EndChange() { s_IsChanging = false; }

    static void CountUnits();

    // How much stronger this level makes its humans. The last only counts for bosses.
    static inline float TurnEnemyAttackUp = 1, TurnEnemyHpUp = 1, TurnEnemySpeedUp = 1;
    static inline float TurnEnemyAttackDistanceUp = 1, TurnEnemyAttackIntervalDown = 1;
    static inline float TurnEnemyAttackRepulseForceUp = 1;
    static inline float TurnLevelChapterAddition = 1;

    static inline float DefaultAlertValue = 0; // how aggressive the level's humans are from the start

    static void SetTurnValue(std::string_view sceneType, int levelId); // "normal", "hard" or "challenge"
    static void ResetTurnNormalValue();
    static void ResetTurnHardValue(int levelId);

private:
    void OnUpdate() override;
    void RaiseInfected();
    void CountDeaths();
    void FadeAndRemove(float dt);

    static inline AssetHandle CurrentMap; // the scene of the level, or of the home base
    static inline std::unique_ptr<LevelAttempt> s_Attempt;
    static inline bool s_IsChanging = false;

    ParallelQueue<Float3> m_Infected; // where humans fell that rise again
};

} // namespace Dusktide
