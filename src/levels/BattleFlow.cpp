/*
 * Takes a battle from its opening through victory or defeat to the way out. BattleSuccess and
 * BattleFailed both pass Decide, which accepts one outcome per attempt. A victory is then
 * rewarded, booked and saved before its closing story leads to the result. The current
 * LevelAttempt carries the state they share, and what has to wait for a story is bound to it. The
 * ways out go through EndLevel, which tidies up during the change of place and then runs what the
 * caller wants next.
 */
#include "levels/BattleFlow.h"

#include "battle/GameSystemStatus.h"
#include "battle/units/EntityPool.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "framework/audio/AudioComponent.h"
#include "framework/debug/Log.h"
#include "framework/utility/Coroutine.h"
#include "framework/utility/Random.h"
#include "levels/GoalComponent.h"
#include "levels/LevelBooks.h"
#include "levels/LevelResult.h"
#include "levels/LevelStory.h"
#include "levels/SceneComponent.h"
#include "levels/VictoryCheer.h"
#include "levels/VictoryRewards.h"
#include "levels/hud/CurrencyDrop.h"
#include "levels/map/LevelScene.h"
#include "levels/scene/ClaimItem.h"
#include "levels/scene/Props.h"
#include "playerdata/phone/LeaderBoard.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/Windows.h"

#include <algorithm>

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;

namespace {

EventList After(EventList first, const EventList& then) {
    first.insert(first.end(), then.begin(), then.end());
    return first;
}

GoalComponent& Goals() { return *Game::Goal; }

// Answers true once per attempt, so if victory and defeat are reported together, the first one
// counts and the second changes no books. IsLevelStart is cleared whatever the answer.
bool Decide(std::string_view how) {
    LevelAttempt& attempt = LevelAttempt::Current();
    attempt.IsLevelStart = false;
    if (attempt.Level && !attempt.IsDecided) {
        LevelBooks::CountDeaths(); // the blow that decides it counts as well
        Windows::HideAll();
        UserData::Instance().Evening.Had.clear(); // another one begins
        return attempt.IsDecided = true;
    }
    Log::Debug("The battle is over already; it can't be {0} too.", how);
    return false;
}

void StopMusic() { Game::Audio->Stop(SoundModuleType::Music, 0.5f); }

// Unless the player has given up meanwhile.
void BeginFighting() {
    LevelAttempt& attempt = LevelAttempt::Current();
    if (attempt.IsDecided) return;
    LevelBooks::CountUnits(); // goals are checked before the first count of this battle
    LevelBooks::OnCountsChanged.Raise();
    // Last, when listeners have already heard the first count.
    attempt.IsLevelStart = true;
}

void BattleExit(const LevelDataConfig& level) {
    LevelStory::TellOnce(level, TriggerTime::OnExit);
    TimeSystem::GameSpeed = 1;
}

// A raid takes no day and adds 5 to an active lighthouse, any other level takes one day and adds
// 10. The date moves first, so the black market is handled on the new day.
void PassNight(const LevelDataConfig& level) {
    UserData& player = UserData::Instance();
    const bool isRaid = level.LevelType == LevelType::TimeLimit;
    if (!isRaid) player.UserWorld.ModifyDateTime(TimeSpan::Days(1));
    // The living stand together against whoever wins.
    LighthouseOrganization& lighthouse = player.UserWorld.LighthouseOrganization;
    if (lighthouse.Active) lighthouse.Power.CurrentValue += isRaid ? 5 : 10;
    if (player.IsBuildingConstructionComplete(MotherBaseBuildingType::BlackMarket)) // else a ship would land nowhere
        player.UserWorld.BlackMarket.HandleBlackMarket();
}

void LevelComplete(std::vector<GoalReward> rewards) {
    const LevelDataConfig& level = *LevelAttempt::Current().Level;
    ShowLevelResult({&level, LevelAttempt::Current().LevelAnalyzeData, Goals().AllGoals(), std::move(rewards)});
    PlayerSave::SaveGame(); // what was told last counts as told
    BattleExit(level);
}

// Now and then the player recognises one of those he met.
void FindEntryOfBook() {
    constexpr int chance = 35;
    Achievement& book = UserData::Instance().UserWorld.Achievement;
    // Finds one entry at most per victory. Known entries are passed over without a draw, each of
    // the others gets its own, and the first that is drawn and accepted ends the search.
    for (const auto& [type, id] : Goals().PictorialBookParas)
        if (!book.HasCompletePictorialBook(type, id) && Utility::Random::Probability(chance) &&
            book.CompletePictorialBook(type, id))
            return;
}

void LevelFailed(const std::string& reason) {
    const LevelAttempt& attempt = LevelAttempt::Current();
    // The result of an endless level is built from its own figures and carries no reason.
    if (attempt.Level->LevelType == LevelType::EndLess)
        ShowLevelResult({attempt.Level, attempt.LevelAnalyzeData, attempt.LevelAnalyzeEndLessData});
    else
        ShowLevelResult({attempt.Level, attempt.LevelAnalyzeData, reason});
    BattleExit(*attempt.Level);
}

// Drops and props are collected before the save so that it holds them. The pool is emptied only
// after that.
void BattleFinish() {
    Goals().ResetLevelGoal();
    Goals().OnDestroyAllMission.Raise();
    CurrencyDrop::CollectAll();
    for (Props* thing : Object::Root().GetAllInChildren<Props>()) thing->Claim();
    PlayerSave::SaveGame();
    EntityPool::Clear();
}

} // namespace

// False as well when there is no level.
bool BattleFlow::IsPrologue() {
    const LevelDataConfig* level = LevelAttempt::Current().Level;
    return level && level->Id == Constant::PrologueLevel;
}

// BattleSuccess calls this after handing out the rewards, so the prologue's zeroes also wipe Blood
// and Brain won in it.
void BattleFlow::OpenWays(const LevelDataConfig& level) {
    UserData& player = UserData::Instance();
    if (level.Id == Constant::PrologueLevel) {
        player.AnalyzeData.Enable = true;
        player.AnalyzeData.EventKey("EscapePrison", true);
        for (const auto gained : {CurrencyType::Blood, CurrencyType::Brain}) player.SetCurrencyValue(gained, 0);
    } else if (level.Id == Constant::HomeBaseLevel) {
        player.AnalyzeData.EventKey("HasMotherBase", true);
        using enum MotherBaseAreaSwitchType;
        for (const auto area : {LeaderBuilding, Warehouse}) player.EnableArea(area);
        player.ConstructionComplete(MotherBaseBuildingType::WareHouse);
    }
}

// If the opening has been told, fighting begins at once. Otherwise BeginFighting is handed to the
// story, in which the events for props come before the level's own.
void BattleFlow::BattleStart() {
    SetGameSystemStatus(true);
    const LevelDataConfig& level = *LevelAttempt::Current().Level;
    // It counts as told with the victory: whoever has lost hears it again.
    if (UserData::Instance().LevelEventHasTrigger(level.Id, TriggerTime::OnEnter))
        BeginFighting();
    else
        LevelStory::Tell(After(ClaimItem::ForAllProps(), level.OnEnterEvents),
                         Bind(&LevelAttempt::Current(), BeginFighting));
    // Raised in both cases, so the story may still be running and IsLevelStart still be false.
    Goals().OnRefreshMission.Raise();
}

void BattleFlow::BattleSuccess() {
    if (!Decide("won")) return;
    UserData& player = UserData::Instance();
    LevelAttempt& attempt = LevelAttempt::Current();
    const LevelDataConfig& level = *attempt.Level;
    player.LevelEventCompleteTrigger(level.Id, TriggerTime::OnEnter);

    // One list gathers what stages, level and goals give. It is paid out here, whatever the player
    // does next, and later only shown in the result.
    std::vector<GoalReward> rewards = VictoryRewards::OfStages(attempt);
    VictoryRewards::Append(rewards, VictoryRewards::OfLevel(level, attempt.Difficulty));
    VictoryRewards::Append(rewards, VictoryRewards::OfGoals(level, Goals().AllGoals()));
    for (const GoalReward& reward : rewards) GoalComponent::InvokeReward(reward);

    // Has to be read before CompleteLevel. If the score is 120 before and after, nothing is
    // uploaded; at 121 it is.
    const int scoreBefore = player.CalcLevelScore();
    player.CompleteLevel(level, attempt.LevelAnalyzeData.LevelTime, attempt.LevelAnalyzeData.BestStageIndex);
    for (const int zombie : VictoryRewards::GiveExperience(attempt.SpawnCount, rewards))
        player.Evening.Introduce({GoalRewardType::ZombieExp, zombie});

    SetGameSystemStatus(false);
    CheerVictory();
    LevelStory::Tell(level.OnLevelCompleteRepeat);
    // Calls a copy, so the callback may replace or clear the one in Goals() while it runs.
    if (const auto onLevelComplete = Goals().OnLevelComplete) onLevelComplete();

    player.CountDeed("LevelComplete");
    FindEntryOfBook();
    OpenWays(level); // in the same save as the victory: the player may not wait for its end
    PassNight(level);
    LevelStory::TellOnce(level, TriggerTime::OnLevelFirstComplete); // saves, so nothing of the victory may be missing
    if (player.CalcLevelScore() > scoreBefore)
        LeaderBoard::UploadLeaderBoardData("LevelProgress LeaderBoard", std::to_string(player.CalcLevelScore()));
    // Saves at once instead of relying on the next frame, which may come too late if the player
    // quits.
    PlayerSave::SaveGame();
    // What the last ones to fall leave behind comes later in this frame.
    Utility::Coroutine::Run(Utility::Coroutine::NextFrameMethod(Bind(&attempt, [] { PlayerSave::SaveGame(); })));
    if (!level.IsSilent) StopMusic(); // else it has only just begun
    // Last, because what is told saves too, and nobody may find the victory without its night.
    WatchBossFall([=, &level, &attempt] {
        // The rewards are copied into the callbacks, because this method may have returned long
        // before the boss has fallen and the story is told.
        LevelStory::TellOnce(level, TriggerTime::OnLevelComplete, Bind(&attempt, [=] { LevelComplete(rewards); }));
    });
}

void BattleFlow::BattleFailed(const std::string& reason) {
    if (!Decide("lost")) return;
    LevelAttempt& attempt = LevelAttempt::Current();
    if (const auto onLevelFailed = Goals().OnLevelFailed) onLevelFailed(); // it may have a say in the result
    // The reason is copied too, as the caller's string may be gone when the story ends.
    LevelStory::TellOnce(*attempt.Level, TriggerTime::OnLevelFailed, Bind(&attempt, [=] { LevelFailed(reason); }));
    SetGameSystemStatus(false);
    UserData::Instance().AnalyzeData.EventKey("LevelFailed", 1);
    PlayerSave::SaveGame(); // even the last night of an endless comic may be a record
    StopMusic();
    Log::Debug("BattleFailed");
}

void BattleFlow::EndLevel(std::function<void()> onComplete) {
    // Runs as part of the change of place. BattleFinish goes first, while the goals and the things
    // in the level are still there to be settled; onComplete goes last and finds the level ended.
    const auto leave = [onComplete = std::move(onComplete)] {
        BattleFinish();
        LevelSystem::EndLevel();
        UserData::Instance().SetCurrencyValue(CurrencyType::Energy, 0);
        if (onComplete) onComplete();
    };
    // If the change is refused, the battle keeps its state and isn't halted for a departure that
    // doesn't take place.
    if (!LevelSystem::ChangePlace("leave the level", LoadingStageType::Game, leave)) return;
    LevelAttempt::Current().IsLevelStart = false;
    SetGameSystemStatus(false);
}

void BattleFlow::EndLevelAndGoToMotherBase(std::function<void()> onComplete) {
    EndLevel([onComplete = std::move(onComplete)] { LevelSystem::EnterMotherBase(onComplete); });
}

// After the prologue the way leads straight into HomeBaseLevel, and atHome isn't called. The
// upload comes after EndLevel's own save, so it can include what was collected on leaving.
void BattleFlow::LeaveVictory(const LevelDataConfig& level, std::function<void()> atHome) {
    if (level.Id != Constant::PrologueLevel) return EndLevelAndGoToMotherBase(std::move(atHome));
    EndLevel([] {
        PlayerSave::UploadSave();
        LevelSystem::StartLevel(*ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(Constant::HomeBaseLevel));
    });
}

void BattleFlow::EndLevelAndGoToMap(std::function<void()> onComplete) {
    EndLevel([onComplete = std::move(onComplete)] {
        LevelScene::SetLevelMapVisible(true);
        SceneComponent::OnEnterMap();
        if (onComplete) onComplete();
    });
}

void BattleFlow::RestartLevel() {
    const LevelAttempt& attempt = LevelAttempt::Current();
    if (!attempt.Level) return; // left meanwhile
    const GoalComponent& goals = Goals();
    // All that the new start needs is copied now, because BattleFinish resets the goals before
    // this callback runs. The level itself is only referred to. The reward for the film comes
    // after StartLevel, so it meets the new attempt and not the old one.
    EndLevel([&level = *attempt.Level, difficulty = attempt.Difficulty, onAdsReward = goals.OnRestartAdsReward,
              event = LevelSystem::StartLevelEvent{goals.OnBeforeStart, goals.OnLevelLoad, goals.OnLevelComplete,
                                                   goals.OnLevelFailed}] {
        LevelSystem::StartLevel(level, event, difficulty);
        if (onAdsReward) onAdsReward();
    });
}

} // namespace Dusktide
