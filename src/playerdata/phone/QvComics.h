#pragma once

#include "engine/core/DateTime.h"
#include "playerdata/phone/ApplicationData.h"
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
    std::shared_ptr<Dusktide::ChallengeProgress> ChallengeProgress;

    bool HasResult() const;      // the player has come to an end of it
    bool TakeResult(int result); // milliseconds or waves; true when it is the best, which everybody may know then
};
REFLECT(ChallengeLevelState, LevelStyle, CurrentProgress, LeaderBoardName, LevelEndTime, ChallengeProgress)

struct HeroStateData {
    bool IsUnLock = false; // met
    bool IsDead = false;
};
REFLECT(HeroStateData, IsUnLock, IsDead)

// What the logic server says of a comic; all as text.
struct QvComicsSeverData {
    std::string LevelID, ComicsType, LeaderBoardName;
    std::string StartTime, EndTime; // yyyy-MM-dd
};
REFLECT(QvComicsSeverData, LevelID, ComicsType, LeaderBoardName, StartTime, EndTime)

struct QvComics final : IApplicationData {
    std::map<int, ChallengeLevelState> ChallengeLevelDic; // by level
    std::map<int, HeroStateData> HeroStateDic;            // by boss

    int NotificationCount() const override; // rewards of today that nobody has taken yet
    // Best results last as long as the same comics are published. Those from before the first list pass into it.
    void CheckDicNeedUpdate(const std::vector<QvComicsSeverData>& published);
    void OfferAll(); // all that the game knows, without an end: nobody publishes any, and those published are over
    static int GetContinueDay(std::string_view endTime, Engine::DateTime now); // days left, with the last one
};
REFLECT_DERIVED(QvComics, IApplicationData, ChallengeLevelDic, HeroStateDic)

} // namespace Dusktide
