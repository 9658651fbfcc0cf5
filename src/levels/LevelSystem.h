#pragma once

#include <string_view>

namespace Dusktide {

class LevelSystem {
public:
    // How much stronger this level makes its humans. The last only counts for bosses.
    static inline float TurnEnemyAttackUp = 1, TurnEnemyHpUp = 1, TurnEnemySpeedUp = 1;
    static inline float TurnEnemyAttackDistanceUp = 1, TurnEnemyAttackIntervalDown = 1;
    static inline float TurnEnemyAttackRepulseForceUp = 1;
    static inline float TurnLevelChapterAddition = 1;

    static inline float DefaultAlertValue = 0; // how aggressive the level's humans are from the start

    static void SetTurnValue(std::string_view sceneType, int levelId); // "normal", "hard" or "challenge"
    static void ResetTurnNormalValue();
    static void ResetTurnHardValue(int levelId);
};

} // namespace Dusktide
