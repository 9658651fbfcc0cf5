#include "levels/LevelResult.h"

#include "framework/debug/Log.h"
#include "framework/utility/Coroutine.h"
#include "levels/GoalComponent.h"
#include "shell/config/LevelDataConfig.h"
#include "shell/control/Game.h"

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;

namespace {

void GoToMapSoon() {
    const auto leave = [] { KorvaneGame::Game::Goal->EndLevelAndGoToMap(); };
    Utility::Coroutine::Run(Utility::Coroutine::DelaySecondMethod(3, Bind(LevelSystem::Attempt(), leave)));
}

} // namespace

void ShowLevelResult(const LevelCompleteDialogData& result) {
    Log::Info("{0} is won after {1:0} s, stage {2}.", result.LevelDataConfig->Name, result.AnalyzeData.TotalTime,
              result.AnalyzeData.BestStageIndex);
    for (const GoalReward& reward : result.CurrentGoalRewards) Log::Info("+ {0}", reward.GetRewardDesc());
    GoToMapSoon();
}

void ShowLevelResult(const LevelFailedDialogData& result) {
    Log::Info("{0} is lost: {1}", result.LevelDataConfig->Name, result.Reason);
    GoToMapSoon();
}

void ShowLevelResult(const LevelEndLessFinishDialogData& result) {
    Log::Info("{0} held for {1} waves.", result.LevelDataConfig->Name, result.AnalyzeEndLessData.EndWave);
    GoToMapSoon();
}

} // namespace Dusktide
