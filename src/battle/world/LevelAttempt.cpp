/*
 * Creates and replaces the one current LevelAttempt and answers questions from it. The constructor
 * derives the enemies' factors from chapter and difficulty. Begin and End put a new object in
 * place, so a reference got from Current() before the call dangles after it.
 */
#include "battle/world/LevelAttempt.h"

#include "playerdata/UserData.h"
#include "tables/levels/LevelDataConfig.h"

#include <cmath>

namespace Dusktide {

LevelAttempt::LevelAttempt(const LevelDataConfig& level, Dusktide::Difficulty difficulty)
    : Level(&level), Difficulty(difficulty) {
    if (difficulty != Dusktide::Difficulty::Hard) return;
    // Level 2005 is in chapter 2: times is 3, extra 1.5 and step 0.15, which gives attack 6.9, hit
    // points 6, speed 1.3 and attack interval 0.8. Other difficulties have returned above and keep
    // the factors at 1.
    const int chapter = level.Id / 1000;
    const auto times = static_cast<float>(chapter + 1);
    // The division is between whole numbers: chapters 0 and 1 add nothing, 2 to 4 add 1.5, 5 to 7
    // add 3.
    const float extra = static_cast<float>((chapter + 1) / 3) * 1.5f;
    const float step = times * 0.05f;
    TurnEnemyAttackUp = times * 1.8f + extra;
    TurnEnemyHpUp = times * 1.5f + extra;
    TurnEnemySpeedUp = TurnEnemyAttackDistanceUp = step + 1.15f;
    TurnEnemyAttackIntervalDown = 0.95f - step;
    TurnEnemyAttackRepulseForceUp = step + 1.05f;
    TurnLevelChapterAddition = static_cast<float>(chapter + 2);
}

void LevelAttempt::Begin(const LevelDataConfig& level, Dusktide::Difficulty difficulty) {
    s_Current = std::make_unique<LevelAttempt>(level, difficulty);
}
void LevelAttempt::End() {
    // Read first, for the next line destroys the attempt that holds it.
    const float seconds = Current().LevelAnalyzeData.LevelTime;
    s_Current = std::make_unique<LevelAttempt>();
    s_Current->LevelAnalyzeData.LevelTime = seconds;
}

float LevelAttempt::GetStatValue(StatType stat) const {
    // Uses find because reading must not create an entry, as [] would.
    const auto added = StatValueDic.find(stat);
    return UserData::Instance().GetStatValue(stat) + (added == StatValueDic.end() ? 0 : added->second);
}

void LevelAttempt::SetLevelDifficulty(int levelId) {
    const auto& known = UserData::Instance().LevelDifficultyDic;
    // An unknown level leaves the entry alone; a known one overwrites it, so a repeated call
    // doesn't add up.
    if (known.contains(levelId))
        StatValueDic[StatType::HumanBasicAttributesTimes] = static_cast<float>(known.at(levelId));
}
void LevelAttempt::SetNormalLevelDifficulty(int levelId) {
    const auto& known = UserData::Instance().LevelNormalDifficultyDic;
    if (known.contains(levelId)) StatValueDic[StatType::LevelNormalModeStrengthen] = known.at(levelId);
}

std::pair<int, int> LevelAttempt::AnalyzeData::GetLevelTime() const {
    // Rounded before it is split, so 59.2 seconds become 1:00 and not 0:60.
    const int seconds = Truncate<int>(std::ceil(LevelTime));
    return {seconds / 60, seconds % 60};
}

} // namespace Dusktide
