/*
 * Saved state of the challenge levels, by level, and of the bosses. A level holds its best result
 * through a pointer to the base type, and the kind behind it decides whether the text counts
 * milliseconds or waves.
 */
#pragma once

#include "playerdata/ApplicationData.h"
#include "tables/levels/ChallengeLevelDatabase.h"

#include <map>
#include <memory>

namespace Dusktide {

struct ChallengeProgress { // the best result
    std::string Progress;
    virtual ~ChallengeProgress() = default;

protected:
    explicit ChallengeProgress(std::string progress) : Progress(std::move(progress)) {} // only its kinds exist
};
REFLECT(ChallengeProgress, Progress)

struct NormalChallengeProgress final : ChallengeProgress { // milliseconds
    // Starts at about eleven and a half days, so that a first real time is lower. As text "95000"
    // sorts after "120000", so results have to be compared as numbers.
    NormalChallengeProgress() : ChallengeProgress("999999999") {}
};
REFLECT_DERIVED(NormalChallengeProgress, ChallengeProgress)

struct EndLessChallengeProgress final : ChallengeProgress { // waves
    EndLessChallengeProgress() : ChallengeProgress("0") {}
};
REFLECT_DERIVED(EndLessChallengeProgress, ChallengeProgress)

struct ChallengeLevelState {
    ChallengeLevelStyle LevelStyle = ChallengeLevelStyle::Normal;
    int CurrentProgress = 0; // the wave of the running battle
    std::string LeaderBoardName;
    std::string LevelEndTime; // yyyy-MM-dd
    // Null in a new state: whoever adds a level has to give it the kind that suits its style.
    std::shared_ptr<Dusktide::ChallengeProgress> ChallengeProgress;
};
REFLECT(ChallengeLevelState, LevelStyle, CurrentProgress, LeaderBoardName, LevelEndTime, ChallengeProgress)

struct HeroStateData {
    bool IsUnLock = false; // met
    bool IsDead = false;
};
REFLECT(HeroStateData, IsUnLock, IsDead)

struct QvComics final : IApplicationData {
    std::map<int, ChallengeLevelState> ChallengeLevelDic; // by level
    std::map<int, HeroStateData> HeroStateDic;            // by boss
};
REFLECT_DERIVED(QvComics, IApplicationData, ChallengeLevelDic, HeroStateDic)

} // namespace Dusktide
