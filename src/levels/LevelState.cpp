/*
 * Sets the values by which enemies differ between normal and hard levels, and splits the playing
 * time for display. SetTurnValue picks one of two resets, and both write the same fields, so
 * nothing of an earlier level is left.
 */
#include "levels/LevelSystem.h"

namespace Dusktide {

LevelSystem::AnalyzeData LevelSystem::LevelAnalyzeData;
LevelSystem::AnalyzeEndLessData LevelSystem::LevelAnalyzeEndLessData;

// The fraction is cut off: 125.9 seconds give 2 and 5.
std::pair<int, int> LevelSystem::AnalyzeData::GetLevelTime() const {
    const int seconds = Truncate<int>(TotalTime);
    return {seconds / 60, seconds % 60};
}

void LevelSystem::SetTurnValue(std::string_view sceneType, int levelId) {
    if (sceneType == "hard")
        ResetTurnHardValue(levelId);
    else
        ResetTurnNormalValue();
}

void LevelSystem::ResetTurnNormalValue() {
    TurnEnemyAttackUp = TurnEnemyHpUp = TurnEnemySpeedUp = 1;
    TurnEnemyAttackDistanceUp = TurnEnemyAttackIntervalDown = TurnEnemyAttackRepulseForceUp = 1;
    TurnLevelChapterAddition = 1;
}

void LevelSystem::ResetTurnHardValue(int levelId) {
    const int chapter = levelId / 1000;
    const auto times = static_cast<float>(chapter + 1);
    // The division is between integers, so extra grows in steps: level 1004 gives 2 / 3, which is
    // 0. Level 2003 is chapter 2, so times is 3, extra 1.5 and step 0.15; attack becomes 6.9 and
    // hp 6.
    const float extra = static_cast<float>((chapter + 1) / 3) * 1.5f;
    const float step = times * 0.05f;
    TurnEnemyAttackUp = times * 1.8f + extra;
    TurnEnemyHpUp = times * 1.5f + extra;
    TurnEnemySpeedUp = TurnEnemyAttackDistanceUp = step + 1.15f;
    TurnEnemyAttackIntervalDown = 0.95f - step;
    TurnEnemyAttackRepulseForceUp = step + 1.05f;
    TurnLevelChapterAddition = static_cast<float>(chapter + 2);
}

} // namespace Dusktide
