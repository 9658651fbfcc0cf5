#pragma once

#include "battle/world/LevelAttempt.h"
#include "levels/LevelSystem.h"
#include "levels/RunTimeGoal.h"

namespace Dusktide {

// What the player is told when a battle is over.
struct LevelCompleteDialogData {
    const Dusktide::LevelDataConfig* LevelDataConfig;
    LevelAttempt::AnalyzeData AnalyzeData;
    std::vector<RunTimeGoalPtr> RunTimeGoals;   // in the order in which they started
    std::vector<GoalReward> CurrentGoalRewards; // all that this victory has brought
};
struct LevelFailedDialogData {
    const Dusktide::LevelDataConfig* LevelDataConfig;
    LevelAttempt::AnalyzeData AnalyzeData;
    std::string Reason;
};
struct LevelEndLessFinishDialogData {
    const Dusktide::LevelDataConfig* LevelDataConfig;
    LevelAttempt::AnalyzeData AnalyzeData;
    LevelAttempt::AnalyzeEndLessData AnalyzeEndLessData;
};

void ShowLevelResult(const LevelCompleteDialogData& result);
void ShowLevelResult(const LevelFailedDialogData& result);
void ShowLevelResult(const LevelEndLessFinishDialogData& result);

} // namespace Dusktide
