#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/ecs/ParallelQueue.h"
#include "tables/Value.h"
#include "tables/levels/Difficulty.h"
#include "tables/player/StatType.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Dusktide {

using namespace Engine;

struct LevelDataConfig;
struct MultiStageGoal;

// One try at a level, from its start until it is left, and all that its battle counts and remembers. Each begins with a
// new one, so that nothing is left from the battle before. Whatever answers later is bound to it and dropped with it.
struct LevelAttempt : Tracked {
    LevelAttempt() = default; // between levels
    LevelAttempt(const LevelDataConfig& level, Dusktide::Difficulty difficulty);

    static LevelAttempt& Current() { return *s_Current; }
    static void Begin(const LevelDataConfig& level, Dusktide::Difficulty difficulty);
    static void End(); // its time is known until the next one begins

    const LevelDataConfig* Level = nullptr;
    Dusktide::Difficulty Difficulty = Dusktide::Difficulty::Normal;

    bool IsInLevel = false;    // the player is in: the scene is there and the battle set up
    bool IsLevelStart = false; // the battle runs: after its entry events, until it is decided
    bool IsDecided = false;    // won or lost, which happens once
    bool IsInObserver = false; // the battle is paused to be looked at

    // What the result tells.
    struct AnalyzeData {
        float LevelTime = 0; // seconds on the battle's clock, which decide the stages; a boss may give some back
        int SummonCount = 0;
        float EnergyCost = 0;
        int KillCount = 0;                         // humans
        const MultiStageGoal* BestStage = nullptr; // that was reached; none before the end
        int BestStageIndex = 0;                    // as in CompleteLevelDetail::Stage

        // Minutes and seconds, rounded up: whoever reads the time of a stage has reached it.
        std::pair<int, int> GetLevelTime() const;
    };
    struct AnalyzeEndLessData {
        int EndWave = 0;
        bool IsBreakHighestRecord = false;
    };
    AnalyzeData LevelAnalyzeData;
    AnalyzeEndLessData LevelAnalyzeEndLessData;

    int EnemyLevel = 0; // upgrades of the player that have made the enemies stronger so far

    int HumanCount = 0, ZombieCount = 0;       // who lives
    int EnemyCount = 0, PlayerEntityCount = 0; // by their side
    ParallelQueue<Float3> Infected;            // where humans fell that rise again

    std::map<int, int> SpawnCount;                 // summons of each unit
    std::map<int, float> ColdDown;                 // seconds until a unit can be summoned again
    std::map<int, Value> SkillColdDown;            // the same of a skill, whichever button it is on
    int AlreadyGet = 0;                            // currency drops that summons have brought
    std::map<std::string, float> CustomGoalValues; // the level's own counters

    // Offers raise them for a battle.
    int BloodRatio = 1, BrainRatio = 1; // of what is earned
    float EnergyRatio = 1;              // of the energy that flows in by itself
    float SkillColdDownRatio = 1;       // of the time until a skill can be used again

    // What this battle adds to the player's statistics. GetStatValue gives whoever fights both together.
    std::map<StatType, float> StatValueDic;
    float GetStatValue(StatType stat) const;
    void SetLevelDifficulty(int levelId);
    void SetNormalLevelDifficulty(int levelId);
    std::optional<float> EnergyIncreasePerSecond; // in place of the player's

    // How much stronger the level makes its humans. The last only counts for bosses.
    float TurnEnemyAttackUp = 1, TurnEnemyHpUp = 1, TurnEnemySpeedUp = 1;
    float TurnEnemyAttackDistanceUp = 1, TurnEnemyAttackIntervalDown = 1, TurnEnemyAttackRepulseForceUp = 1;
    float TurnLevelChapterAddition = 1;

private:
    static inline std::unique_ptr<LevelAttempt> s_Current = std::make_unique<LevelAttempt>();
};

} // namespace Dusktide
