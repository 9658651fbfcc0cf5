/*
 * Turns a level's table entry and the player's earlier victory, null when there is none, into the
 * goal texts and reward lists of the level dialog. What the table spells out is preferred; only
 * where it is empty is it worked out from the goals, stages and rewards. Worked-out rewards are
 * gathered through Add, which merges currencies, and the lists are then cut down by First. Nothing
 * is kept between calls.
 */
#include "levels/dialogs/LevelPreview.h"

#include "engine/core/Format.h"
#include "levels/dialogs/ResultShow.h"
#include "tables/EnumLabel.h"
#include "tables/Words.h"

namespace Dusktide::LevelPreview {

namespace {

// The limit counts entries before the filter: of four, with the first already given, the second
// and third are shown and the fourth is not.
std::vector<RewardPreview> First(const std::vector<RewardPreview>& all, bool hasBeenGiven) {
    std::vector<RewardPreview> shown;
    for (size_t i = 0; i < std::min(all.size(), MaxRewards); ++i)
        if (!all[i].OnlyOnce || !hasBeenGiven) shown.push_back(all[i]);
    return shown;
}

void Add(std::vector<RewardPreview>& all, const std::vector<GoalReward>& rewards, bool onlyOnce) {
    for (const GoalReward& reward : ResultShow::Merge(rewards)) all.push_back({reward, onlyOnce});
}

std::vector<RewardPreview> AllRewards(const LevelDataConfig& level) {
    std::vector<GoalReward> stages;
    for (const auto* stage : level.Stages())
        if (*stage) stages.insert(stages.end(), (*stage)->GoalRewards.begin(), (*stage)->GoalRewards.end());
    std::vector<RewardPreview> all;
    Add(all, stages, false);
    // Done before the level's own rewards join, so that only stage rewards carry ForGold. The two
    // groups are merged separately, so a currency found in both has two entries.
    for (RewardPreview& reward : all) reward.ForGold = true;              // which brings what the slower stages do, too
    Add(all, level.GoalRewards, level.LevelType != LevelType::TimeLimit); // each of those counts as the first
    // Only the first few are seen: a new zombie before the money.
    std::ranges::stable_partition(
        all, [](const RewardPreview& reward) { return reward.GoalReward.Type != GoalRewardType::Currency; });
    return all;
}

// "Wreck the boiler: Energy +25"
std::string NameWithReward(const Goal& goal) {
    // The first currency among the results is the one named; without any, the plain name is
    // returned.
    for (const GoalResult& result : goal.SuccessfulResult) {
        const auto* reward = std::get_if<GoalReward>(&result.Para);
        const auto* currency = reward ? std::get_if<CurrencyReward>(&reward->Para) : nullptr;
        if (currency)
            return Format(Words("[LevelPreview.GoalWithReward]"), goal.Name,
                          EnumLabel::GetCurrencyTypeLabel(currency->Type), currency->Count);
    }
    return goal.Name;
}

// Nothing to do, but something to prevent.
bool OnlyLoses(const Goal& goal) {
    return goal.SuccessfulResult.empty() &&
           std::ranges::count(goal.FailedResult, GoalResultType::LevelFail, &GoalResult::ResultType) > 0;
}

// With those that follow one another: the first alone may not win the battle.
std::string GoalNames(const LevelDataConfig& level, LevelGoalType type, bool onlyLoses = false) {
    // A copy, because goals that follow others are inserted during the walk.
    std::vector<std::string> ids = level.DefaultGoal, names;
    std::string text;
    for (auto id = ids.begin(); id != ids.end(); ++id) {
        const auto goal = std::ranges::find(level.Goals, *id, &Goal::Id);
        if (goal == level.Goals.end() || goal->NeedHide || goal->LevelGoalType != type) continue;
        // Skipping a name already listed also ends a ring: where A leads to B and B back to A, the
        // second A stops here before it can insert B again.
        if (OnlyLoses(*goal) != onlyLoses || std::ranges::count(names, NameWithReward(*goal)) > 0) continue;
        text.append(names.empty() ? "" : "\n").append(names.emplace_back(NameWithReward(*goal)));
        // The insertion may move the whole vector, so id is taken anew from its result: one step
        // back is the goal in hand, and the loop then goes on to the one just inserted.
        for (const GoalResult& result : goal->SuccessfulResult)
            if (result.ResultType == GoalResultType::NextGoal)
                id = std::prev(ids.insert(std::next(id), std::get<std::string>(result.Para)));
    }
    return text;
}

} // namespace

std::vector<RewardPreview> NormalRewards(const LevelDataConfig& level, const CompleteLevelDetail* won) {
    return First(level.RewardPreview.empty() ? AllRewards(level) : level.RewardPreview, won != nullptr);
}

std::vector<RewardPreview> HardRewards(const LevelDataConfig& level, const CompleteLevelDetail* won) {
    if (!won) return {};
    const bool hasBeenGiven = CompleteLevelDetail::IsHard(won->Stage);
    std::vector<RewardPreview> all = level.HardRewardPreview;
    if (all.empty() && hasBeenGiven) return NormalRewards(level, won); // which every victory brings
    // These haven't been given yet at this point, so First lets the once-only entries through.
    if (all.empty()) Add(all, level.HardGoalRewards, true);
    return First(all, hasBeenGiven);
}

std::string ThreatText(int threatValue, bool isHardMode) {
    // The whole-number division comes first, so the text moves in steps of 100: 1500 gives 2 and
    // shows 200, while 599 shows 0.
    return isHardMode ? "???" : std::to_string(threatValue / 600 * 100);
}

std::string MainGoals(const LevelDataConfig& level) {
    return level.MainGoalDesc.empty() ? GoalNames(level, LevelGoalType::Main) : level.MainGoalDesc;
}

std::string BranchGoals(const LevelDataConfig& level) {
    return level.BranchGoalDesc.empty() ? GoalNames(level, LevelGoalType::Branch) : level.BranchGoalDesc;
}

std::string FailedGoals(const LevelDataConfig& level) {
    // The last argument turns the choice round: main goals that can only lose the level are listed
    // here, and GoalNames leaves them out for MainGoals.
    return level.FailedGoalDesc.empty() ? GoalNames(level, LevelGoalType::Main, true) : level.FailedGoalDesc;
}

bool CanPlayHardMode(const CompleteLevelDetail* won) { return won && won->Stage < 1; }

} // namespace Dusktide::LevelPreview
