/*
 * Hands rewards straight to GoalComponent::InvokeReward, with no battle running, and compares the
 * player's data before and after. The tests care for the limits: a full purse, things already
 * owned, values of the wrong kind, and skill or team places that are taken. Each one starts with a
 * new player, so nothing carries over.
 */
#include "engine/app/Application.h"
#include "levels/GoalComponent.h"
#include "playerdata/TestPlayer.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(InvokeReward, GivesEachThingOnceAndNeverTooMuch) {
    UserData& player = NewPlayer();
    using enum GoalRewardType;
    const int zombie = 10002;
    player.UnlockZombie(zombie);
    // An empty purse with room for 200: the first reward of 150 fits, and of the second only 50
    // does.
    player.GetCurrency(CurrencyType::Money) = {};
    player.GetCurrency(CurrencyType::Money).MaxLimitValue = 200;
    const auto money = [&] { return player.GetCurrencyValue(CurrencyType::Money); };
    const auto owned = [&] { return static_cast<double>(player.ZombieDetailDic.size()); };
    const auto fragments = [&] { return static_cast<double>(player.DrawIdeaFragments[DrawIdeaPerson::Witch]); };
    const auto exp = [&] { return static_cast<double>(player.GetZombieDetailData(zombie)->CurrentExp); };
    const auto items = [&] { return static_cast<double>(player.GetItemCount(7)); };
    const auto skills = [&] { return static_cast<double>(player.CharacterSkills.size()); };
    const struct {
        const char* Name;
        GoalReward Reward;
        std::function<double()> Have;
        double First, Again; // what it adds
    } cases[] = {
        {"money", {Currency, CurrencyReward{CurrencyType::Money, 150}}, money, 150, 50},
        {"zombie", {UnlockZombie, 10007}, owned, 1, 0},
        {"skill", {Skill, 99}, skills, 1, 0},
        {"item", {Item, 7}, items, 1, 0},
        {"fragments", {SoulFragment, SoulFragmentReward{DrawIdeaPerson::Witch, 3}}, fragments, 3, 3},
        {"experience", {ZombieExp, ZombieExpReward{zombie, 5}}, exp, 5, 5},
        {"what doesn't fit", {Currency, 5}, money, 0, 0},
        {"a stranger's experience", {ZombieExp, ZombieExpReward{10011, 5}}, owned, 0, 0},
    };
    // Each reward is given twice in a row, first for what it adds when new, then for what a
    // repetition adds. The returned flag must be true whenever something was added, even if it was
    // only a part, like the 50.
    for (const auto& [name, reward, have, first, again] : cases)
        for (const double gain : {first, again}) {
            const double before = have();
            EXPECT_EQ(GoalComponent::InvokeReward(reward), gain > 0) << name;
            EXPECT_EQ(have() - before, gain) << name;
        }
    Application::Close(); // with the cards that announce all this
}

TEST(InvokeReward, OnlyTheExperienceThatCompletesALevelIsToldOfAtHome) {
    UserData& player = NewPlayer();
    const int zombie = 10002;
    player.UnlockZombie(zombie);
    // One point short of a level. The first reward therefore completes nothing, the second fills
    // the last point and is told of, and the third isn't enough for the level after that.
    const int nearlyAll = player.GetZombieDetailData(zombie)->NeedExp() - 1;
    for (const size_t told : {0u, 1u, 0u}) {
        player.Evening.Gifts.clear();
        GoalComponent::InvokeReward(GoalReward::GetGoalReward(zombie, nearlyAll));
        EXPECT_EQ(player.Evening.Gifts.size(), told);
    }
}

TEST(InvokeReward, ANewSkillTakesAFreePlaceAndNoOther) {
    UserData& player = NewPlayer();
    // Skill 0 is a real one and -1 marks the free place. So 5 goes into the second place, and 6
    // finds none and pushes nobody out.
    player.EquipCharacterSkill = {0, -1};
    for (const int skill : {5, 6}) GoalComponent::InvokeReward({GoalRewardType::Skill, skill});
    EXPECT_EQ(player.EquipCharacterSkill.SkillA, 0);
    EXPECT_EQ(player.EquipCharacterSkill.SkillB, 5);
    Application::Close();
}

TEST(InvokeReward, ANewZombieJoinsATeamThatThePlayerHasBegun) {
    UserData& player = NewPlayer();
    constexpr int zombie = 10000, mudman = 10005, miner = 10001, lurker = 10002;
    std::vector<int>& team = player.GetSelectTeam().UnitIds;
    team = {zombie, -1, -1, -1, -1, -1};
    GoalComponent::InvokeReward({GoalRewardType::UnlockZombie, mudman});
    EXPECT_EQ(team[1], -1) << "the lesson on teams needs him outside";
    // With the fourth place filled by hand, the next newcomer has to take the first free one, at
    // index 1, and leave the gap at index 2 alone.
    team[3] = mudman;
    GoalComponent::InvokeReward({GoalRewardType::UnlockZombie, miner});
    EXPECT_EQ(team, (std::vector{zombie, miner, -1, mudman, -1, -1}));
    team = {zombie, miner, mudman, zombie, zombie, zombie};
    GoalComponent::InvokeReward({GoalRewardType::UnlockZombie, lurker});
    EXPECT_EQ(std::ranges::count(team, lurker), 0) << "nobody has to leave for him";
    Application::Close();
}

} // namespace
} // namespace Dusktide
