/*
 * Checks what a level promises before it is played: its rewards in both modes, its goal texts and
 * its threat. The tests fill a LevelDataConfig by hand and pass it to static functions together
 * with the player's best result, or null if there is none. No game runs here and no state is
 * shared, so the order of the tests is free. Rewards are compared by their counts alone, which is
 * why the counts within a list differ.
 */
#include "levels/dialogs/LevelPreview.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

RewardPreview Money(int64_t count, bool onlyOnce) {
    return {GoalReward::GetGoalReward(CurrencyType::Money, count), onlyOnce};
}

// Throws std::bad_variant_access for a reward that is no currency, so the lists given to it must
// hold currencies alone.
std::vector<int64_t> Counts(const std::vector<RewardPreview>& rewards) {
    std::vector<int64_t> counts;
    for (const RewardPreview& reward : rewards)
        counts.push_back(std::get<CurrencyReward>(reward.GoalReward.Para).Count);
    return counts;
}

TEST(LevelPreview, OffersOnlyWhatThisAttemptCanBring) {
    using List = std::vector<int64_t>;
    LevelDataConfig level;
    level.RewardPreview = {Money(1, true), Money(2, false), Money(3, false), Money(4, false)};
    level.HardRewardPreview = {Money(5, true), Money(6, false)};
    const CompleteLevelDetail silver{1, 60}, hardGold{-3, 60};
    // The list is cut to three before one-time rewards are taken out: after a win, 1 goes and 4
    // does not move up, which leaves {2, 3}. The hard list stays empty until the level is won, and
    // loses its one-time 5 with a win in hard mode, which a negative first number marks.
    const struct {
        const CompleteLevelDetail* Won;
        List Normal, Hard;
        bool CanPlayHardMode;
    } cases[] = {{nullptr, {1, 2, 3}, {}, false}, {&silver, {2, 3}, {5, 6}, false}, {&hardGold, {2, 3}, {6}, true}};
    for (const auto& [won, normal, hard, canPlayHardMode] : cases) {
        EXPECT_EQ(Counts(LevelPreview::NormalRewards(level, won)), normal);
        EXPECT_EQ(Counts(LevelPreview::HardRewards(level, won)), hard);
        EXPECT_EQ(LevelPreview::CanPlayHardMode(won), canPlayHardMode);
    }
}

TEST(LevelPreview, ReadsFromTheLevelWhatItsPreviewLeavesOut) {
    LevelDataConfig level;
    // Without a RewardPreview the stages are added up per currency, 30 + 20 = 50. GoalRewards come
    // on top until the first win, so the 7 is gone afterwards.
    level.GoldStage = MultiStageGoal{60, {GoalReward::GetGoalReward(CurrencyType::Money, 30)}};
    level.CopperStage = MultiStageGoal{90, {GoalReward::GetGoalReward(CurrencyType::Money, 20)}};
    level.GoalRewards = {GoalReward::GetGoalReward(CurrencyType::Blood, 7)};
    level.HardGoalRewards = {GoalReward::GetGoalReward(CurrencyType::Diamond, 3)};
    level.Goals.resize(6);
    level.Goals[1].Id = "bite", level.Goals[1].Name = "Bite everybody";
    level.Goals[2].Id = "shop", level.Goals[2].Name = "Wreck the shop";
    level.Goals[2].LevelGoalType = LevelGoalType::Branch;
    // "boss" is missing from DefaultGoal and is found through this result, so MainGoals has to
    // follow NextGoal as well as the list.
    level.Goals[1].SuccessfulResult = {{GoalResultType::NextGoal, std::string("boss")}};
    level.Goals[3].Id = "boss", level.Goals[3].Name = "Beat whoever comes then";
    level.Goals[4].Id = "bus", level.Goals[4].Name = "The bus must not leave";
    // A goal that can lose the level is listed by FailedGoals and not among the main goals.
    level.Goals[4].FailedResult = {{GoalResultType::LevelFail}};
    level.Goals[5].Id = "phone", level.Goals[5].Name = "Call nobody";
    level.DefaultGoal = {"bite", "shop", "bus", "phone"};
    const CompleteLevelDetail won{0, 60}, wonHard{-3, 60};
    EXPECT_EQ(Counts(LevelPreview::NormalRewards(level, nullptr)), (std::vector<int64_t>{50, 7}));
    EXPECT_EQ(Counts(LevelPreview::NormalRewards(level, &won)), (std::vector<int64_t>{50}));
    EXPECT_EQ(Counts(LevelPreview::HardRewards(level, &won)), (std::vector<int64_t>{3}));
    EXPECT_EQ(Counts(LevelPreview::HardRewards(level, &wonHard)), (std::vector<int64_t>{50}));
    EXPECT_EQ(LevelPreview::MainGoals(level), "Bite everybody\nBeat whoever comes then\nCall nobody");
    EXPECT_EQ(LevelPreview::FailedGoals(level), "The bus must not leave");
    EXPECT_EQ(LevelPreview::BranchGoals(level), "Wreck the shop");
}

TEST(LevelPreview, RoundsTheThreatAndHidesItInHardMode) {
    // Every full 600 counts as 100 and the rest is dropped: 1199 holds one 600 and gives 100, 1800
    // holds three and gives 300.
    for (const auto& [value, text] : {std::pair(0, "0"), {599, "0"}, {600, "100"}, {1199, "100"}, {1800, "300"}})
        EXPECT_EQ(LevelPreview::ThreatText(value, false), text);
    EXPECT_EQ(LevelPreview::ThreatText(1800, true), "???");
}

} // namespace
} // namespace Dusktide
