/*
 * Starts a comic as a race or as an endless night and records how it ends. StartChallengeLevel
 * hangs its callbacks on the level's events: a race is set up on loading and timed when won, while
 * an endless night hands in its waves whether it is won or lost. Results go into the state kept
 * for each level in the player's data.
 */
#include "story/comics/ChallengeLevel.h"

#include "levels/LevelSystem.h"
#include "levels/hud/ChallengeHud.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"

#include <cmath>

namespace Dusktide {
namespace {

constexpr double RaceEnergy = 300;

UserWorld& World() { return UserData::Instance().UserWorld; }

ChallengeLevelState* StateOf(int level) {
    const auto state = World().QvComics.ChallengeLevelDic.find(level);
    return state == World().QvComics.ChallengeLevelDic.end() ? nullptr : &state->second;
}

void WaitForStart() {
    if (ChallengeHud::Current) ChallengeHud::Current->AskForStart();
}

void BeginRace() {
    WaitForStart();
    UserData& player = UserData::Instance();
    player.GetCurrency(CurrencyType::Energy).MaxLimitValue = RaceEnergy;
    player.SetCurrencyValue(CurrencyType::Energy, RaceEnergy);
    LevelAttempt::Current().EnergyIncreasePerSecond = 0;
}

void EndRaceAsWinner(int level) {
    const double seconds = LevelAttempt::Current().LevelAnalyzeData.LevelTime;
    // Kept in whole milliseconds: 83.4567 seconds become 83457.
    if (ChallengeLevelState* state = StateOf(level)) state->TakeResult(static_cast<int>(std::lrint(seconds * 1000)));
}

void EndWaves(int level) {
    if (TakeWaves(level)) LevelAttempt::Current().LevelAnalyzeEndLessData.IsBreakHighestRecord = true;
}

} // namespace

bool TakeWaves(int level) {
    ChallengeLevelState* state = StateOf(level);
    // Taking the waves sets them to zero, so a second call finds nothing and returns false. A
    // level without a state counts as zero waves too, and the check below then never touches the
    // null pointer.
    const int waves = state ? std::exchange(state->CurrentProgress, 0) : 0;
    return waves > 0 && state->TakeResult(waves);
}

void StartChallengeLevel(const LevelDataConfig& level, ChallengeLevelStyle style) {
    const bool isRace = style == ChallengeLevelStyle::Normal;
    LevelSystem::StartLevelEvent event;
    if (isRace) event.OnBeforeStart = &WaitForStart;
    event.OnLoadComplete = [isRace, style, id = level.Id] {
        if (isRace)
            BeginRace();
        else
            TakeWaves(id); // of a night that was broken off and begun anew
        // Loading is enough for the day's reward to wait, even if the comic is lost. An entry that
        // exists is left as it is, so a reward already taken stays taken.
        World().DailyReset.QvComicDailies.try_emplace(style);
    };
    event.OnLevelComplete = [isRace, id = level.Id] { isRace ? EndRaceAsWinner(id) : EndWaves(id); };
    if (!isRace) event.OnLevelFailed = [id = level.Id] { EndWaves(id); };
    // The level is held by reference while the place changes, so it has to outlive this call, as
    // one from the tables does.
    LevelSystem::ChangePlace("play a comic", LoadingStageType::Map,
                             [&level, event] { LevelSystem::StartLevel(level, event, Difficulty::Challenge); });
}

} // namespace Dusktide
