/*
 * Plays levels without a screen and checks when a goal counts as reached and what its results set
 * off. The tests add goals before Start, bind entities to them by goal id afterwards and let
 * frames pass. Where something must be noticed at once, they restart NextCheckGoalTime, so that
 * the regular look is a second away and cannot be what finds it. The verdict comes from the goal's
 * status, the attempt's IsDecided or the victory callback given to Start.
 */
#include "battle/world/LevelAttempt.h"
#include "engine/ecs/Transform.h"
#include "levels/LevelGame.h"
#include "levels/scene/GoalArea.h"

namespace Dusktide {
namespace {

// What becomes of a goal while things happen to its targets.
TEST(GoalComponent, EachKindOfGoalIsReachedInItsOwnWay) {
    LevelGame game;
    const KeyCondition fusion{"", "", "fusion", {Expression::GreaterOrEqual, 10}};
    // Empty until the battle has started. The deeds capture it by reference, so they see the
    // people who are there when they run.
    std::vector<Entity> humans;
    const struct {
        SubGoal Goal;
        std::function<void()> Deed;
    } cases[] = {
        {{"time", "", GoalType::Time, 4}, [] { LevelGame::Seconds(4); }},
        {{"target", "", GoalType::KillTarget, {}}, [&] { LevelGame::Kill({humans[0]}); }},
        {{"hp", "", GoalType::Hp, Condition{Expression::Less, 0.5f}},
         [&] { World::Current().Edit<HPData>(humans[1])->Hp.CurrentValue *= 0.45f; }}, // the target may rise and bite
        {{"kills", "", GoalType::KillQuantityTarget, 2}, [&] { LevelGame::Kill({humans[2]}); }}, // and the target
        {{"value", "", GoalType::GoalValue, fusion}, [] { LevelAttempt::Current().CustomGoalValues["fusion"] = 12; }},
        {{"light", "", GoalType::LightHousePower, Condition{Expression::GreaterOrEqual, 150}},
         [] { LevelGame::Player().UserWorld.LighthouseOrganization.Power.CurrentValue = 150; }},
        {{"everybody", "", GoalType::KillAll, {}}, [] { LevelGame::Kill(LevelGame::Humans()); }},
    };
    // AddGoal gives each goal a result that wins the level. Without it the battle goes on after
    // the first goal is reached, and the next case can be tried.
    for (const auto& [goal, deed] : cases) game.AddGoal(goal.Id, {goal}).SuccessfulResult.clear();
    game.Start();
    humans = game.Humans();
    // More than the three whom the single deeds use, so that somebody is left when it comes to
    // killing everybody.
    ASSERT_GT(humans.size(), 4u);
    game.Goals().AddToGoal("target", humans[0]);
    game.Goals().AddToGoal("hp", humans[1]);
    // The order counts. The goal of 4 seconds must still be open after the first 1.2, and killing
    // everybody comes last because the other deeds need living people.
    for (const auto& [goal, deed] : cases) {
        const GoalBindData& state = *game.Goals().GoalBindEntity[goal.Id];
        game.Seconds(1.2f); // unless somebody reports, goals are looked at once a second
        EXPECT_EQ(state.GoalStatus, GoalStatus::Executing) << goal.Id << " before";
        deed();
        game.Seconds(1.2f);
        EXPECT_EQ(state.GoalStatus, GoalStatus::Complete) << goal.Id << " after";
    }
}

TEST(GoalComponent, SeesACounterThatIsAtItsMarkForAMoment) {
    LevelGame game;
    const KeyCondition asleep{"", "", "awake", {Expression::LessOrEqual, 0}};
    game.AddGoal("tire", {{"tire", "", GoalType::GoalValue, asleep}}).SuccessfulResult.clear();
    game.Start();
    float& awake = LevelAttempt::Current().CustomGoalValues["awake"];
    awake = 100;
    game.Seconds(1.2f);
    const GoalBindData& state = *game.Goals().GoalBindEntity["tire"];
    EXPECT_EQ(state.GoalStatus, GoalStatus::Executing);
    awake = 0;
    // Two frames are less than a tenth of a second, far shorter than the wait between two regular
    // looks. The value is back at 100 when the status is read, so a goal once reached has to stay
    // complete.
    game.Frames(2);
    awake = 100;
    EXPECT_EQ(state.GoalStatus, GoalStatus::Complete);
}

TEST(GoalComponent, SeesAThingBreakAtOnce) {
    LevelGame game;
    game.AddGoal("stage", {{"stage", "", GoalType::KillTarget, {}}}).SuccessfulResult.clear();
    game.Start();
    // Not a unit, only a place, 100 health and a buffer for damage, and the one blow below takes
    // exactly those 100.
    const Entity stage = World::Current().Create(Translation{}, HPData{Value(100)}, Buffer<DamageEvent>());
    game.Goals().AddToGoal("stage", stage);
    game.Seconds(1.2f);
    const GoalBindData& state = *game.Goals().GoalBindEntity["stage"];
    EXPECT_EQ(state.GoalStatus, GoalStatus::Executing);
    game.Goals().NextCheckGoalTime.Reset();
    World::Current().Append(stage, DamageEvent{.Damage = 100});
    game.Frames(4);
    EXPECT_EQ(state.GoalStatus, GoalStatus::Complete) << "the battle may be won in the next moment";
}

// A count that is full and a time that is held out win, whatever breaks a moment later.
TEST(GoalComponent, WhatIsReachedIsNotLostBeforeTheNextLook) {
    for (const SubGoal& aim : {SubGoal{"aim", "", GoalType::Time, 3}, {"aim", "", GoalType::KillQuantityTarget, 1}}) {
        LevelGame game;
        game.AddGoal("win", {aim});
        Goal& loss = game.AddGoal("loss", {{"hall", "", GoalType::KillTarget, {}}});
        // The condition moves from success to failure, so the broken hall now leads to the failed
        // result.
        loss.FailedCondition = std::exchange(loss.SuccessCondition, {});
        loss.FailedResult = {{GoalResultType::LevelFail, {}}};
        int won = 0;
        game.Start({{}, {}, [&] { ++won; }, {}});
        const Entity hall = World::Current().Create(Translation{}, HPData{Value(100)}, Buffer<DamageEvent>());
        game.Goals().AddToGoal("hall", hall);
        game.Seconds(2.8f);
        // The next look now falls near 3.8 seconds. The kill and the 0.4 seconds after it bring
        // the battle to about 3.3, past the aim of 3, and only then does the hall break. Both
        // goals are thus settled between two looks, and the earlier one has to count.
        game.Goals().NextCheckGoalTime.Reset();
        game.Kill({game.Humans().front()});
        game.Seconds(0.4f);
        game.Kill({hall});
        game.Seconds(1.5f);
        EXPECT_EQ(won, 1) << EnumName(aim.GoalType);
    }
}

TEST(GoalComponent, ARaceIsOverWhenItsFinishIsReached) {
    LevelGame game;
    game.Level.LevelType = LevelType::Challenge;
    game.AddGoal("finish", {{"finish", "", GoalType::AreaGoal, {}}});
    game.Start();
    const Entity finish = World::Current().Create(GoalArea{0, Expression::GreaterOrEqual, 1, {2, 2}});
    game.Goals().AddToGoal("finish", finish);
    game.Seconds(1.2f);
    game.Goals().NextCheckGoalTime.Reset();
    World::Current().Edit<GoalArea>(finish)->CurrentCount = 1;
    game.Frames(2);
    EXPECT_TRUE(LevelAttempt::Current().IsDecided);
}

TEST(GoalComponent, ResultsLeadOn) {
    LevelGame game;
    const auto result = [](GoalResultType type, auto para) { return GoalResult{type, para}; };
    Goal& first = game.AddGoal("first", {{"first", "", GoalType::Complete, {}}});
    first.SuccessfulResult = {
        result(GoalResultType::NextGoal, std::string("second")),
        result(GoalResultType::Reward, GoalReward::GetGoalReward(CurrencyType::Energy, 20)),
        result(GoalResultType::Reward, GoalReward::GetGoalReward(CurrencyType::Money, 7)),
        result(GoalResultType::ControlGoalValue, ControlGoalValue{"alarm", Operator::Addition, 3})};
    // Unlike AddGoal, this doesn't enter the goal in DefaultGoal, so it begins only when the first
    // one's NextGoal result calls for it.
    Goal& second = game.Level.Goals.emplace_back();
    second.Id = "second";
    second.SubGoals = {{"late", "", GoalType::Time, 2}, {"lost", "", GoalType::Time, 2}};
    second.SuccessCondition = {"late"};
    second.FailedCondition = {"lost"}; // at the same moment: the player is in luck
    second.SuccessfulResult.emplace_back();
    second.FailedResult = {{GoalResultType::LevelFail, {}}};

    int won = 0;
    game.Start({{}, {}, [&] { ++won; }, {}});
    const double energy = game.Player().GetCurrencyValue(CurrencyType::Energy);
    const double money = game.Player().GetCurrencyValue(CurrencyType::Money);
    game.Frames(2);
    EXPECT_GE(game.Player().GetCurrencyValue(CurrencyType::Energy), energy + 20);
    EXPECT_EQ(game.Player().GetCurrencyValue(CurrencyType::Money), money) << "only a victory pays";
    EXPECT_EQ(game.Goals().GetGoalValue("alarm"), 3);
    // Enough for the second goal's 2 seconds and the look that finds them over.
    game.Seconds(4);
    EXPECT_EQ(won, 1);
    EXPECT_EQ(game.Player().GetCurrencyValue(CurrencyType::Money), money + 7);
}

TEST(GoalComponent, WhatTheLevelLacksIsNeverReached) {
    LevelGame game;
    // The list now holds "win", which is reached, and "forgotten", which no sub goal of the level
    // has. One condition met must not pass for all of them.
    game.AddGoal("win", {{"win", "", GoalType::Complete, {}}}).SuccessCondition.push_back("forgotten");
    game.Start();
    game.Seconds(2.5f);
    EXPECT_FALSE(LevelAttempt::Current().IsDecided);
}

} // namespace
} // namespace Dusktide
