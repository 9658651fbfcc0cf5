/*
 * Works out what a victory brings from four sources: the time it took, the level itself, the goals
 * reached, and the experience of the units that took part. Asking for the level's rewards changes
 * nothing, but the others write as they go, to the battle's records or the player's data. OfLevel
 * takes a missing completion record for a first victory, so it has to be called before this
 * victory is recorded.
 */
#include "levels/VictoryRewards.h"

#include "playerdata/UserData.h"
#include "tables/levels/LevelDataConfig.h"

#include <algorithm>

namespace Dusktide::VictoryRewards {

Rewards OfStages(LevelAttempt& attempt) {
    const LevelDataConfig& level = *attempt.Level;
    LevelAttempt::AnalyzeData& battle = attempt.LevelAnalyzeData;
    Rewards rewards;
    battle.BestStage = nullptr;
    battle.BestStageIndex = CompleteLevelDetail::NoStage;
    // Goes from the slowest stage to the fastest, so that the last match is the best and
    // overwrites the others. With times of 60, 90 and 120 and a battle of 80 seconds, stages 2 and
    // 1 both pay and 1 is noted. Exactly 90 seconds would miss stage 1.
    for (int current = 2; current >= 0; --current) {
        const auto& stage = *level.Stages()[static_cast<size_t>(current)];
        if (!stage || stage->Time <= battle.LevelTime) continue;
        battle.BestStage = &*stage;
        battle.BestStageIndex = CompleteLevelDetail::StageOf(current, attempt.Difficulty == Difficulty::Hard);
        Append(rewards, stage->GoalRewards);
        if (current == 0) UserData::Instance().AnalyzeData.EventKey("LevelGoldComplete", 1);
    }
    return rewards;
}

Rewards OfLevel(const LevelDataConfig& level, Difficulty difficulty) {
    const CompleteLevelDetail* before = UserData::Instance().GetCompleteLevelDetail(level.Id);
    if (!before) return level.GoalRewards;
    return before->Stage >= 0 && difficulty == Difficulty::Hard ? level.HardGoalRewards : Rewards();
}

Rewards OfGoals(const LevelDataConfig& level, const std::vector<RunTimeGoalPtr>& goals) {
    Rewards rewards;
    for (const RunTimeGoalPtr& goal : goals) {
        // The goal is recorded as complete within this loop, so one that ran twice in the battle
        // is paid for its first run only.
        if (goal->GoalStatus != GoalStatus::Complete || UserData::Instance().HasCompleteGoal(level.Id, goal->Goal->Id))
            continue;
        for (const GoalResult& result : goal->Goal->SuccessfulResult)
            if (const auto* reward = std::get_if<GoalReward>(&result.Para);
                reward && result.ResultType == GoalResultType::Reward)
                rewards.push_back(*reward);
        UserData::Instance().CompleteGoal(level.Id, goal->Goal->Id);
    }
    return rewards;
}

std::vector<int> GiveExperience(const std::map<int, int>& summons, Rewards& rewards) {
    constexpr int mostForSummons = 10, forTeam = 10;
    UserData& player = UserData::Instance();
    std::map<int, int> points;
    // One point for each summon, up to 10, and 10 more for being in the team: a team member
    // summoned 25 times has 20, one never summoned 10.
    for (const auto& [unit, count] : summons) points[unit] = std::clamp(count, 0, mostForSummons);
    for (const int unit : player.GetSelectTeam().UnitIds)
        if (player.GetZombieDetailData(unit)) points[unit] += forTeam;

    std::vector<int> ready;
    for (const auto& [unit, gain] : points) {
        ZombieDetailData* zombie = player.GetZombieDetailData(unit);
        // Whoever was full before the battle gains nothing and isn't returned as ready again.
        if (!zombie || zombie->CurrentExp >= zombie->NeedExp()) continue;
        const int before = zombie->CurrentExp;
        zombie->AddExp(
            Truncate<int>(static_cast<float>(gain) * LevelAttempt::Current().GetStatValue(StatType::ZombieGetExp)));
        // The reward is what was really added, not what was earned, so points that AddExp doesn't
        // take aren't shown.
        rewards.push_back(GoalReward::GetGoalReward(unit, zombie->CurrentExp - before));
        if (zombie->CurrentExp == zombie->NeedExp()) ready.push_back(unit);
    }
    return ready;
}

} // namespace Dusktide::VictoryRewards
