#include "battle/units/EntityPool.h"
#include "battle/world/TimeSystem.h"
#include "framework/ads/AdsComponent.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/Game.h"
#include "framework/debug/Log.h"
#include "framework/utility/Coroutine.h"
#include "game/BattleFrame.h"
#include "game/CenterControlComponent.h"
#include "game/Game.h"
#include "game/SceneComponent.h"
#include "levels/GoalComponent.h"
#include "levels/LevelResult.h"
#include "levels/UserDataModifySystem.h"
#include "levels/VictoryRewards.h"
#include "levels/scene/Props.h"
#include "playerdata/LeaderBoard.h"
#include "story/events/ClaimItem.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/hud/CurrencyDrop.h"
#include "ui/hud/HUDComponent.h"

#include <algorithm>

// The battle's beginning, its decision and the ways out of it.

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;

namespace {

constexpr int HomeBaseLevel = 0, PrologueLevel = 26;

void Run(const EventList& events, std::function<void()> then = {}) {
    Utility::Coroutine::Run("LevelEvent", Event::RunEvent(events, std::move(then)));
}

EventList After(EventList first, const EventList& then) {
    first.insert(first.end(), then.begin(), then.end());
    return first;
}

// The story of a level is told once: until it has run to its end.
void RunOnce(int levelId, TriggerTime time, const EventList& events, std::function<void()> then = {}) {
    if (!UserData::Instance().LevelEventHasTrigger(levelId, time))
        Run(events, [=] {
            UserData::Instance().LevelEventCompleteTrigger(levelId, time);
            if (then) then();
        });
    else if (then)
        then();
}

bool Decide(std::string_view how) {
    LevelAttempt* attempt = LevelSystem::Attempt();
    CenterControlComponent::IsLevelStart = false;
    if (attempt && !attempt->IsDecided) return attempt->IsDecided = true;
    Log::Debug("The battle is over already; it can't be {0} too.", how);
    return false;
}

void StopMusic() { KorvaneGame::Game::Audio->Stop(SoundModuleType::Music, 0.5f); }

} // namespace

void GoalComponent::BattleStart() {
    SetGameSystemStatus(true);
    CurrentStage = 0;
    const auto fight = Bind(LevelSystem::Attempt(), [this] { BeginFighting(); });
    if (UserData::Instance().LevelEventHasTrigger(LevelDataConfig->Id, TriggerTime::OnEnter))
        BeginFighting();
    else
        Run(After(ClaimItem::ForAllProps(), LevelDataConfig->OnEnterEvents), fight);
    OnRefreshMission.Raise();
}

// Unless the player has given up meanwhile.
void GoalComponent::BeginFighting() {
    if (LevelSystem::Attempt()->IsDecided) return;
    LevelSystem::CountUnits(); // goals are checked before the first count of this battle
    LevelSystem::OnCountsChanged.Raise();
    CenterControlComponent::IsLevelStart = true;
}

void GoalComponent::BattleSuccess() {
    if (!Decide("won")) return;
    UserData& player = UserData::Instance();
    const Dusktide::LevelDataConfig& level = *LevelDataConfig;
    player.LevelEventCompleteTrigger(level.Id, TriggerTime::OnEnter);

    LevelSystem::AnalyzeData& battle = LevelSystem::LevelAnalyzeData;
    std::vector<GoalReward> rewards = VictoryRewards::OfStages(level, SceneType, battle);
    VictoryRewards::Append(rewards, VictoryRewards::OfLevel(level, SceneType));
    RunOnce(level.Id, TriggerTime::OnLevelFirstComplete, level.OnLevelFirstCompleteEvents);
    VictoryRewards::Append(rewards, VictoryRewards::OfGoals(AllGoals()));
    for (const GoalReward& reward : rewards) InvokeReward(reward);

    const int scoreBefore = player.CalcLevelScore();
    player.CompleteLevel(level, battle.TotalTime, battle.BestStageIndex);
    const std::vector<int> expFullZombies = VictoryRewards::GiveExperience(SpawnCount, rewards);

    SetGameSystemStatus(false);
    Run(level.OnLevelCompleteRepeat);
    const auto complete = [=, this] { LevelComplete(rewards, expFullZombies); };
    const auto onLevelComplete = OnLevelComplete;
    RunOnce(level.Id, TriggerTime::OnLevelComplete, level.OnLevelCompleteEvents,
            Bind(LevelSystem::Attempt(), complete));
    if (onLevelComplete) onLevelComplete();

    player.AnalyzeData.EventKey("LevelComplete", 1);
    if (player.CalcLevelScore() > scoreBefore)
        LeaderBoard::UploadLeaderBoardData("LevelProgress LeaderBoard", std::to_string(player.CalcLevelScore()));
    CenterControlComponent::SaveGame();
    StopMusic();
}

void GoalComponent::LevelComplete(std::vector<GoalReward> rewards, std::vector<int> expFullZombies) {
    UserData& player = UserData::Instance();
    const Dusktide::LevelDataConfig& level = *LevelDataConfig;
    if (level.Id == HomeBaseLevel) {
        player.AnalyzeData.EventKey("HasMotherBase", true);
        using enum MotherBaseAreaSwitchType;
        for (const auto area : {LeaderBuilding, BloodBuilding, Warehouse}) player.EnableArea(area);
        player.ConstructionComplete(MotherBaseBuildingType::WareHouse);
        Utility::Coroutine::Run(Event::RunEvent(After(level.OnLevelCompleteExitEvents, ClaimItem::ForAllProps())));
        EndLevelAndGoToMotherBase([] { CenterControlComponent::UploadSave(); });
    } else if (level.Id == PrologueLevel) {
        player.AnalyzeData.Enable = true;
        player.SetCurrencyValue(CurrencyType::Blood, 0);
        player.SetCurrencyValue(CurrencyType::Brain, 0);
        player.AnalyzeData.EventKey("EscapePrison", true);
        EndLevel([] {
            CenterControlComponent::UploadSave();
            const auto* levels = ConfigComponent::Get<ChapterDatabase>();
            LevelSystem::StartLevel(*levels->FindLevelDataConfig(HomeBaseLevel));
        });
    } else {
        ShowLevelResult(
            {&level, LevelSystem::LevelAnalyzeData, AllGoals(), std::move(rewards), std::move(expFullZombies)});
    }
    if (level.LevelType != LevelType::TimeLimit) player.UserWorld.ModifyDateTime(TimeSpan::Days(1));
    BattleExit();
}

void GoalComponent::BattleFailed(const std::string& reason) {
    if (!Decide("lost")) return;
    const auto onLevelFailed = OnLevelFailed;
    RunOnce(LevelDataConfig->Id, TriggerTime::OnLevelFailed, LevelDataConfig->OnLevelFailEvents,
            Bind(LevelSystem::Attempt(), [=, this] { LevelFailed(reason); }));
    SetGameSystemStatus(false);
    if (onLevelFailed) onLevelFailed();
    UserData::Instance().AnalyzeData.EventKey("LevelFailed", 1);
    StopMusic();
    Log::Debug("BattleFailed");
}

void GoalComponent::LevelFailed(const std::string& reason) {
    const LevelSystem::AnalyzeData& battle = LevelSystem::LevelAnalyzeData;
    if (LevelDataConfig->LevelType == LevelType::EndLess)
        ShowLevelResult({LevelDataConfig, battle, LevelSystem::LevelAnalyzeEndLessData});
    else
        ShowLevelResult({LevelDataConfig, battle, reason});
    BattleExit();
}

void GoalComponent::BattleExit() {
    RunOnce(LevelDataConfig->Id, TriggerTime::OnExit, LevelDataConfig->OnExitEvents);
    TimeSystem::GameSpeed = 1;
}

void GoalComponent::BattleFinish() {
    ResetLevelGoal();
    PictorialBookParas.clear();
    OnDestroyAllMission.Raise();
    CurrencyDrop::CollectAll();
    for (Props* thing : Object::Root().GetAllInChildren<Props>()) thing->Claim();
    CenterControlComponent::SaveGame();
    EntityPool::Clear();
    UserDataModifySystem::ResetDrawCurrencyRatio();
}

void GoalComponent::EndLevel(std::function<void()> onComplete) {
    if (!LevelSystem::BeginChange("leave the level")) return;
    CenterControlComponent::IsLevelStart = false;
    SetGameSystemStatus(false);
    KorvaneGame::Game::HUD->Loading->Show(LoadingStageType::Game, [this, onComplete = std::move(onComplete)] {
        BattleFinish();
        LevelSystem::EndLevel();
        KorvaneGame::Game::CenterControl->SetLevelStatus(false);
        UserData::Instance().SetCurrencyValue(CurrencyType::Energy, 0);
        LevelSystem::EndChange();
        if (onComplete) onComplete();
    });
}

void GoalComponent::EndLevelAndGoToMotherBase(std::function<void()> onComplete) {
    EndLevel([onComplete = std::move(onComplete)] { LevelSystem::EnterMotherBase(onComplete); });
}

void GoalComponent::EndLevelAndGoToMap(std::function<void()> onComplete) {
    EndLevel([onComplete = std::move(onComplete)] {
        CenterControlComponent::SetLevelMapVisible(true);
        SceneComponent::OnEnterMap();
        if (onComplete) onComplete();
    });
}

void GoalComponent::RestartLevel() {
    if (!LevelDataConfig) return; // left meanwhile
    EndLevel([&level = *LevelDataConfig, onLoad = OnLevelLoad, onComplete = OnLevelComplete, onFailed = OnLevelFailed,
              onAdsReward = OnRestartAdsReward] {
        LevelSystem::StartLevel(level, {{}, onLoad, onComplete, onFailed}, CenterControlComponent::SceneType);
        if (onAdsReward) onAdsReward();
    });
}

void GoalComponent::HandleExitVideoAd() {
    auto* ads = Game::GetFrameworkComponent<AdsComponent>();
    if (std::exchange(NeedShowExitVideo, false) && ads) ads->ShowRewardVideo(nullptr, {}, 0);
}

std::vector<RunTimeGoalPtr> GoalComponent::AllGoals() const {
    std::vector<RunTimeGoalPtr> all = FinishGoalDataList;
    all.insert(all.end(), CurrentGoalDataList.begin(), CurrentGoalDataList.end());
    std::ranges::sort(all, {}, &RunTimeGoal::RunTimeId); // as they started
    return all;
}

} // namespace Dusktide
