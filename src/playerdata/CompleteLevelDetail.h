#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// When a level's story events run.
enum class TriggerTime {
    OnSelect,
    OnEnter,
    OnExit,
    OnLevelComplete,
    OnLevelFailed,
    OnLevelCompleteExit,
    OnLevelFailedExit,
    OnLevelFirstComplete,
    OnEnterMap
};
ENUM_NAMES(TriggerTime, OnSelect, OnEnter, OnExit, OnLevelComplete, OnLevelFailed, OnLevelCompleteExit,
           OnLevelFailedExit, OnLevelFirstComplete, OnEnterMap)

// A level that was won. Stages count down: copper 2, silver 1, gold 0, and in hard mode -1, -2, -3; 1000 without any.
struct CompleteLevelDetail {
    static constexpr int NoStage = 1000;
    static constexpr int StageOf(int medal, bool isHard) { return isHard ? medal - 3 : medal; }
    static constexpr bool IsHard(int stage) { return stage < 0; }
    static constexpr int MedalOf(int stage) { return IsHard(stage) ? stage + 3 : stage; } // 0 is gold

    int Stage = 0;
    float Time = 0; // seconds that the first win took
};
REFLECT(CompleteLevelDetail, Stage, Time)

} // namespace Dusktide
