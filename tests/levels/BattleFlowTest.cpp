/*
 * Plays battles in a LevelGame and checks how they end: who wins, what is paid, what is saved and
 * what stays on the screen. A test first puts goals and stages into game.Level, then starts it and
 * lets time pass until LevelAttempt::Current() is decided. Player, attempt and HUD are reached
 * through shared objects that carry things from one battle to the next, so the loops call Leave()
 * before they start again and compare money before and after. Talk and Deed are story events, one
 * slow and one instant, for tests in which the moment matters.
 */
#include "levels/BattleFlow.h"

#include "battle/bosses/Boss.h"
#include "battle/world/LevelAttempt.h"
#include "engine/ui/Button.h"
#include "levels/LevelGame.h"
#include "levels/dialogs/LevelDialog.h"
#include "levels/hud/Main.h"
#include "levels/map/LevelScene.h"
#include "levels/scene/DeployUnitArea.h"
#include "playerdata/phone/LeaderBoard.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/player/ItemDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "ui/Windows.h"
#include "ui/hud/HUDComponent.h"
#include "ui/settings/SettingDialog.h"

namespace Dusktide {
namespace {

GoalReward Coins(int64_t count) { return GoalReward::GetGoalReward(CurrencyType::Money, count); }
// Tests compare two readings, so it doesn't matter what the player owned before. The sums are
// whole numbers, which a double holds exactly.
double Money() { return UserData::Instance().GetCurrencyValue(CurrencyType::Money); }

// The id serves as the name too. Such a goal is reached when its seconds have passed, so a level
// can be won without anybody doing a thing.
SubGoal TimeGoal(const std::string& id, int seconds) { return {id, id, GoalType::Time, seconds}; }
SubGoal KillAll() { return {"everybody", "everybody", GoalType::KillAll, {}}; }

TEST(BattleFlow, TheFasterTheVictoryTheMoreStagesPay) {
    LevelGame game;
    // Needs no deed, so the victory comes with hardly more on the clock than was set before the
    // start.
    game.AddGoal("win", {{"win", "", GoalType::Complete, {}}});
    // Each reward has a digit of its own, so the sum tells which were paid: 1110 is silver's 10,
    // copper's 100 and the 1000 of the first victory.
    game.Level.GoldStage = {60, {Coins(1)}};
    game.Level.SliverStage = {120, {Coins(10)}};
    game.Level.CopperStage = {240, {Coins(100)}};
    game.Level.GoalRewards = {Coins(1000)};
    game.Level.HardGoalRewards = {Coins(10000)};
    const struct {
        Difficulty How;
        float Time;
        double Paid;
        int Stage; // the best so far
    } battles[] = {
        {Difficulty::Normal, 100, 1110, 1}, // the first victory pays too
        {Difficulty::Normal, 130, 100, 1},  {Difficulty::Normal, 10, 111, 0},
        {Difficulty::Hard, 130, 10100, -1}, {Difficulty::Hard, 10, 111, -3},
    };
    // Stage keeps the best result, and lower is better: 0 is gold and 1 silver, while hard mode
    // goes from -1 for copper down to -3 for gold. So 130 s on Normal pays copper's 100 but leaves
    // Stage at 1, and the same time on Hard pays 100 + 10000 and moves it to -1.
    for (const auto& [difficulty, time, paid, stage] : battles) {
        const double before = Money();
        // The clock has to be set before the start, since the victory may follow at once.
        game.Start({.OnBeforeStart = [time] { LevelAttempt::Current().LevelAnalyzeData.LevelTime = time; }},
                   difficulty);
        EXPECT_TRUE(game.Until([] { return LevelAttempt::Current().IsDecided; }));
        EXPECT_EQ(Money() - before, paid) << EnumName(difficulty) << " in " << time << " s";
        EXPECT_EQ(game.Player().GetCompleteLevelDetail(game.Level.Id)->Stage, stage);
        game.Leave();
        EXPECT_GE(LeaderBoard::LevelSeconds(), time) << "scores are sent from home too";
    }
}

TEST(BattleFlow, StagesThatABossGivesBackPayToo) {
    LevelGame game;
    // The goal takes 4 s and the clock starts at 119, so without the restart it would be reached
    // near 123, when only copper's 100 is left.
    game.AddGoal("win", {TimeGoal("win", 4)});
    game.Level.GoldStage = {60, {Coins(1)}};
    game.Level.SliverStage = {120, {Coins(10)}};
    game.Level.CopperStage = {240, {Coins(100)}};
    const double before = Money();
    game.Start({.OnBeforeStart = [] { LevelAttempt::Current().LevelAnalyzeData.LevelTime = 119; }});
    game.Seconds(0.5f);
    // Comes at about 119.5. Silver has to last again from here, but gold stays lost, hence 10 +
    // 100.
    game.Goals().RestartStage();
    game.Seconds(5);
    EXPECT_TRUE(LevelAttempt::Current().IsDecided);
    EXPECT_EQ(Money() - before, 110) << "silver lasts until 120";
}

TEST(BattleFlow, LevelsThatNameTheirGoalsAlikeBothPayForThem) {
    LevelGame game;
    game.AddGoal("gate", {{"gate", "", GoalType::Complete, {}}})
        .SuccessfulResult.push_back({GoalResultType::Reward, Coins(7)});
    // What was paid is remembered by level and goal together: level 4 pays 7, level 5 pays 7 for
    // the same goal id, and level 4 pays nothing the second time.
    for (const auto& [level, paid] : {std::pair(4, 7), {5, 7}, {4, 0}}) {
        const double before = Money();
        game.Level.Id = level;
        game.Start();
        EXPECT_TRUE(game.Until([] { return LevelAttempt::Current().IsDecided; }));
        EXPECT_EQ(Money() - before, paid) << level;
        game.Leave();
    }
}

TEST(BattleFlow, AVictoryTakesANightUnlessItWasARaidAndFeedsTheLighthouse) {
    LevelGame game;
    game.AddGoal("win", {{"win", "", GoalType::Complete, {}}});
    auto& lighthouse = game.Player().UserWorld.LighthouseOrganization;
    const struct {
        bool IsActive;
        LevelType Type;
        float Power; // after it
        int Night;
    } battles[] = {{false, LevelType::Main, 0, 2}, {true, LevelType::Main, 10, 3}, {true, LevelType::TimeLimit, 15, 3}};
    EXPECT_EQ(game.Player().UserWorld.Night(), 1);
    // The values add up over the battles. Power gains nothing while the lighthouse is inactive,
    // then 10 from a main battle and 5 from a raid; the night moves from 1 to 3 in two main
    // battles and stays there after the raid.
    for (const auto& [isActive, type, power, night] : battles) {
        lighthouse.Active = isActive;
        game.Level.LevelType = type;
        game.Start();
        EXPECT_TRUE(game.Until([] { return LevelAttempt::Current().IsDecided; }));
        game.Leave();
        EXPECT_EQ(lighthouse.Power.CurrentValue, power);
        EXPECT_EQ(game.Player().UserWorld.Night(), night);
    }
}

TEST(BattleFlow, AVictoryBringsOneOfThoseHeMetIntoTheBook) {
    LevelGame game;
    game.AddGoal("win", {{"win", "", GoalType::Complete, {}}});
    const Achievement& book = game.Player().UserWorld.Achievement;
    // Units and weapons are added up because the new entry may be of either kind.
    const auto known = [&] {
        return book.CountsOf(PictorialBookType::Unit).Complete + book.CountsOf(PictorialBookType::Weapon).Complete;
    };
    const int before = known();
    const auto meetAll = [&] { // so many that chance can't leave out all
        for (const UnitDataConfig& unit : ConfigComponent::Get<UnitDatabase>()->HumanUnitDataConfigs)
            game.Goals().Meet(unit.UnitId);
    };
    game.Start({.OnBeforeStart = meetAll}); // later would be after the victory
    EXPECT_TRUE(game.Until([] { return LevelAttempt::Current().IsDecided; }));
    EXPECT_EQ(known(), before + 1);
}

TEST(BattleFlow, NoWindowStaysOpenOverTheEnd) {
    LevelGame game;
    // A Comment goal is never reached, so the battle goes on until the test ends it.
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    const Type& window = *FindType("SmartPhoneWindow");
    Windows::Open(window);
    // The window has to be open before the defeat, or its absence afterwards would prove nothing.
    EXPECT_TRUE(game.Until([&] { return Windows::FindActive(window); }));
    BattleFlow::BattleFailed("");
    EXPECT_TRUE(game.Until([&] { return !Windows::FindActive(window); }, 60));
}

TEST(BattleFlow, TheBlowThatDecidesItCounts) {
    LevelGame game;
    game.AddGoal("chief", {{"chief", "", GoalType::KillTarget, {}}});
    game.Start();
    const Entity chief = game.Humans()[0];
    game.Goals().AddToGoal("chief", chief);
    // Longer than the second between two looks at the goals, so a target that lives has been
    // looked at and hasn't won the battle.
    game.Seconds(1.5f);
    EXPECT_FALSE(LevelAttempt::Current().IsDecided);
    game.Kill({chief});
    EXPECT_TRUE(game.Until([] { return LevelAttempt::Current().IsDecided; }));
    // The deciding kill has to be counted before the attempt is closed, or this would still be 0.
    EXPECT_EQ(LevelAttempt::Current().LevelAnalyzeData.KillCount, 1);
}

TEST(BattleFlow, NoSealOutlastsItsBattle) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    game.Frames(2); // until the team is seen
    Main& screen = *Game::MainHUD;
    // Puts a unit into the first slot, the one that gets the seal.
    screen.RefreshTeam({.UnitIds = {Constant::DefaultZombieUnitId}});
    UnitSlot& slot = *screen.Slots[0];
    slot.SetSealState(true);
    EXPECT_TRUE(slot.GetSealState());
    game.Leave();
    game.Start();
    game.Frames(2);
    // The same slot object is asked again in the second battle, so a seal that nobody lifts would
    // still be on it.
    EXPECT_FALSE(slot.GetSealState());
}

TEST(BattleFlow, ABattleIsDecidedOnce) {
    LevelGame game;
    game.AddGoal("win", {TimeGoal("win", 2)});
    game.Level.GoalRewards = {Coins(50)};
    int won = 0, lost = 0;
    // The third member is called on a victory, the fourth on a defeat.
    game.Start({{}, {}, [&] { ++won; }, [&] { ++lost; }});
    const double before = Money();
    game.Seconds(4);
    // The goal was reached at 2 s, so both calls come too late and must change nothing. A second
    // victory would make won 2 and pay 100 instead of 50.
    BattleFlow::BattleFailed("too late");
    BattleFlow::BattleSuccess();
    EXPECT_EQ(won, 1);
    EXPECT_EQ(lost, 0);
    EXPECT_EQ(Money() - before, 50);
    EXPECT_FALSE(LevelAttempt::Current().IsLevelStart);
}

TEST(BattleFlow, TheLastStageIsTheLastChance) {
    const struct {
        std::vector<float> Stages; // gold, silver, copper; 0: none
        bool RunsOut;
    } cases[] = {{{2, 0, 0}, true}, {{1, 1, 2}, true}, {{1, 2, 0}, false}, {{0, 0, 0}, false}};
    // The goal can't be reached, so a decided battle is one that ran out of time. Gold alone and a
    // full set both end at their last limit, 2 s, well within the 4 s played; gold and silver
    // without copper, or no stage at all, let the battle go on.
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    for (const auto& [stages, runsOut] : cases) {
        std::optional<MultiStageGoal>* stage[] = {&game.Level.GoldStage, &game.Level.SliverStage,
                                                  &game.Level.CopperStage};
        // A 0 in the table has to become an empty optional, since a stage with a limit of 0 isn't
        // the same as no stage.
        for (size_t i = 0; i < 3; ++i)
            *stage[i] = stages[i] > 0 ? std::optional(MultiStageGoal{stages[i], {}}) : std::nullopt;
        game.Start();
        game.Seconds(4);
        EXPECT_EQ(LevelAttempt::Current().IsDecided, runsOut) << stages[0] << " " << stages[1] << " " << stages[2];
        game.Leave();
    }
}

// Goals are looked at once a second, but the night ends in between.
TEST(BattleFlow, WhatIsDoneInTheLastMomentIsDoneInTime) {
    LevelGame game;
    game.AddGoal("win", {KillAll()});
    // Gold is the only stage, so the battle is lost at 5 s. With 0.2 left the kill comes at about
    // 4.8, and if nobody looked until a full second after the last look, the time could be up
    // first.
    for (const float left : {0.8f, 0.5f, 0.2f}) {
        game.Level.GoldStage = {5, {}};
        int won = 0;
        game.Start({{}, {}, [&] { ++won; }, {}});
        ASSERT_TRUE(game.Until([&] { return LevelAttempt::Current().LevelAnalyzeData.LevelTime > 5 - left; }));
        game.Kill(game.Humans());
        game.Seconds(2);
        EXPECT_EQ(won, 1) << left;
        // Two more seconds were played after the kill, so the clock has to stop with the victory
        // and short of the limit.
        EXPECT_LT(LevelAttempt::Current().LevelAnalyzeData.LevelTime, 5) << left;
        game.Leave();
    }
}

TEST(BattleFlow, AVictoryThatTakesItsTimeLosesNothingByIt) {
    LevelGame game;
    Goal& boss = game.AddGoal("boss", {TimeGoal("boss", 2)});
    // Reaching boss at 2 s starts quiet, which takes 3 s more. That makes 5 s against a limit of
    // 4, but quiet stops the clock while it lasts, so the clock stands near 2.
    boss.SuccessfulResult = {{GoalResultType::NextGoal, std::string("quiet")}};
    game.AddGoal("quiet", {TimeGoal("quiet", 3)}).StopsClock = true;
    // Takes quiet out of the goals that a level begins with, so that it starts only when boss is
    // done.
    game.Level.DefaultGoal.pop_back();
    game.Level.GoldStage = {4, {}};
    int won = 0;
    game.Start({{}, {}, [&] { ++won; }, {}});
    // Past the limit of 4 s, yet neither won nor lost. After 3 s more, at 7.5, quiet is done too.
    game.Seconds(4.5f);
    EXPECT_EQ(won, 0);
    EXPECT_FALSE(LevelAttempt::Current().IsDecided);
    game.Seconds(3);
    EXPECT_EQ(won, 1);
}

// The counts of the battle before are still there when a replay begins.
TEST(BattleFlow, AReplayIsNotWonByTheDeadOfYesterday) {
    LevelGame game;
    game.AddGoal("win", {KillAll()});
    for (int battle = 0; battle < 2; ++battle) {
        game.Start();
        // Time for several looks at the goals with everybody alive. Dead counted in battle 0 would
        // win battle 1 here.
        game.Seconds(3);
        EXPECT_FALSE(LevelAttempt::Current().IsDecided) << "battle " << battle;
        game.Kill(game.Humans());
        game.Seconds(2);
        EXPECT_TRUE(LevelAttempt::Current().IsDecided) << "battle " << battle;
        game.Leave();
    }
}

// Keeps whoever waits for it busy for 2 s, a gap in which a test can act.
struct Talk : Event {
    Routine Invoke() const override { co_await Seconds(2); }
};
// Is over at once and changes nothing; what counts is that it was triggered.
struct Deed : Event {
    Routine Invoke() const override { co_return; }
};

TEST(BattleFlow, WhoeverGivesUpDuringTheOpeningStoryIsOut) {
    LevelGame game;
    game.AddGoal("win", {TimeGoal("win", 1)});
    game.Level.OnEnterEvents = {std::make_shared<Talk>()};
    game.Start();
    // Start() comes back while Talk still runs, so the battle hasn't begun yet.
    EXPECT_FALSE(LevelAttempt::Current().IsLevelStart);
    BattleFlow::BattleFailed("given up");
    // More than Talk's 2 s and the goal's 1 s together: if the defeat were forgotten, the level
    // would be won by now.
    game.Seconds(6);
    EXPECT_FALSE(LevelAttempt::Current().IsLevelStart);
    EXPECT_FALSE(game.Player().GetCompleteLevelDetail(game.Level.Id));
}

TEST(BattleFlow, OneLevelComesAtATime) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    int started = 0;
    const LevelSystem::StartLevelEvent event{.OnBeforeStart = [&] { ++started; }};
    LevelSystem::StartLevel(game.Level, event);
    LevelSystem::StartLevel(game.Level, event); // a double tap
    game.Seconds(5);
    EXPECT_EQ(started, 1);

    // Both are asked for without a frame in between, and the first one counts: the level has to
    // run again with people in it.
    BattleFlow::RestartLevel();
    BattleFlow::EndLevelAndGoToMap(); // too late
    EXPECT_TRUE(game.Until([&] {
        return LevelAttempt::Current().LevelAnalyzeData.LevelTime > 1 && LevelAttempt::Current().IsLevelStart;
    }));
    EXPECT_FALSE(game.Humans().empty());

    // Works on a copy, so game.Level keeps its own scene.
    LevelDataConfig nowhere = game.Level;
    nowhere.Scene = "Scene/Level/Nowhere.scene";
    game.Leave();
    LevelSystem::StartLevel(nowhere);
    EXPECT_TRUE(game.Until([] { return !LevelAttempt::Current().Level; })) << "the player is led back to the map";
}

// A sign of the map and "Home", tapped within a second, once began a battle inside the home base.
TEST(LevelSystem, QuickTapsLeadToOnePlaceAndWhatTheyOpenedStaysBehind) {
    LevelGame game;
    LevelSystem::ChangePlace("see the map", LoadingStageType::Map, &LevelSystem::LeaveMotherBase);
    // The map is already there while the loading screen is still open, and the next tap has to be
    // accepted even at this moment.
    EXPECT_TRUE(game.Until([] { return LevelScene::IsLevelMapVisible() && Game::HUD->Loading->IsOpen(); }));

    const LevelDataConfig* level = &game.Level;
    const DialogHandle card = Dialog::OpenDialog<LevelDialog>(level);
    EXPECT_TRUE(LevelSystem::ChangePlace("go home", LoadingStageType::Map, [] { LevelSystem::EnterMotherBase(); }));
    // Refused because the way home has begun. The level must not start later either, which the
    // check for a Level further down shows.
    EXPECT_FALSE(LevelSystem::ChangePlace("attack", LoadingStageType::Map, [=] { LevelSystem::StartLevel(*level); }));
    game.Seconds(0.3f);
    // The tap itself closes nothing, so the card is still open after 0.3 s. A dialog opened in the
    // meantime has to go with it when the place changes.
    EXPECT_TRUE(*card.IsOpen);
    const DialogHandle late = Dialog::OpenDialog<SettingDialog>();
    game.Seconds(5);
    EXPECT_FALSE(*card.IsOpen || *late.IsOpen);
    EXPECT_FALSE(LevelScene::IsLevelMapVisible() || LevelAttempt::Current().Level);
    // A Ref turns false when its object is destroyed, which shows at the end whether the home base
    // is gone once a battle has started.
    const Ref<Object> home = LevelSystem::CurrentScene();
    ASSERT_TRUE(home);

    game.Start(); // by whatever way
    EXPECT_FALSE(home);
}

// Whoever is killed between two saves goes on from the first.
TEST(BattleFlow, NoSaveHasAVictoryWithoutTheWaysThatItOpens) {
    LevelGame game;
    game.Level.Id = 0;
    game.Level.OnLevelFirstCompleteEvents = {std::make_shared<Deed>()}; // is saved by itself
    game.Level.OnLevelCompleteEvents = {std::make_shared<Talk>()};      // nothing more is saved before its end
    game.AddGoal("win", {{"win", "", GoalType::Complete, {}}});
    game.Player().AnalyzeData.Enable = true;
    game.Start();
    EXPECT_TRUE(game.Until([] { return LevelAttempt::Current().IsDecided; }));
    const std::string& id = game.Player().PlayerId;
    // Puts the save before the last in the place of the last, so loading gives what a player would
    // have who was killed between the two.
    const auto last = *Game::Save->PathOf(id);
    std::filesystem::rename(last.native() + ".bak", last);
    const SavedPlayer saved = PlayerSave::LoadUserData(id);
    ASSERT_TRUE(saved);
    // The older save must already hold the event, the victory and the flag together. With the
    // victory alone, the player would go on from a won level without what it opens.
    EXPECT_TRUE(saved->LevelEventHasTrigger(0, TriggerTime::OnLevelFirstComplete));
    EXPECT_TRUE(saved->GetCompleteLevelDetail(0));
    EXPECT_TRUE(saved->AnalyzeData.GetBool("HasMotherBase"));
}

TEST(BattleFlow, WhatTheLastOneLeavesBehindIsSavedToo) {
    LevelGame game;
    game.AddGoal("chief", {{"chief", "", GoalType::KillTarget, {}}});
    game.Start();
    const Entity chief = game.Humans()[0];
    game.Goals().AddToGoal("chief", chief);
    const int keepsake = ConfigComponent::Get<ItemDatabase>()->ItemConfigs.front()->Id;
    // Probability 1 makes the drop certain, so a missing item can only have been lost on its way
    // into the save.
    AddRewards(World::Current(), chief, {}, {{{.Id = keepsake, .Probability = 1}}});
    game.Seconds(1.5f);
    game.Kill({chief});
    EXPECT_TRUE(game.Until([] { return LevelAttempt::Current().IsDecided; }));
    game.Frames(2);
    // Read from disk and not from the running game, so the drop must have reached the player
    // before the last write.
    const SavedPlayer saved = PlayerSave::LoadUserData(game.Player().PlayerId);
    ASSERT_TRUE(saved);
    EXPECT_TRUE(saved->HasItem(keepsake));
}

TEST(BattleFlow, TheFirstVictoryIsShownAndLeadsStraightOn) {
    LevelGame game;
    game.Level.Id = 26;
    game.AddGoal("win", {TimeGoal("win", 1)});
    game.Start();
    game.Player().SetCurrencyValue(CurrencyType::Blood, 50);
    const auto result = [] { return FindInScene("LevelCompleteDialog"); };
    EXPECT_TRUE(game.Until(result));
    EXPECT_LT(game.Player().GetCurrencyValue(CurrencyType::Blood), 1) << "what was gained in there stays there";
    Button& goOn = *result()->Find<Button>("Dialog/Buttons/Continue");
    // The dialog can be found before its buttons are shown, so the test waits for the button
    // before it presses it.
    EXPECT_TRUE(game.Until([&] { return goOn.Owner().IsActiveInHierarchy(); }));
    goOn.Invoke();
    // After level 26 the button has to start the level with Id 0.
    EXPECT_TRUE(game.Until([] { return LevelAttempt::Current().Level && LevelAttempt::Current().Level->Id == 0; }));
}

TEST(BattleFlow, WhatSucceedsAtTheSecondTryIsTickedOnTheResult) {
    LevelGame game;
    // This goal fails after 1 s through lost, long before held could be reached at 90 s. The
    // second goal bears the same name and succeeds after 3 s, and its success must tick the row.
    Goal& first = game.AddGoal("first", {TimeGoal("held", 90)});
    first.Name = "hold";
    first.SubGoals.push_back(TimeGoal("lost", 1));
    first.FailedCondition = {"lost"};
    game.AddGoal("second", {TimeGoal("held again", 3)}).Name = "hold";
    game.Start();
    const auto isTicked = [] {
        // Asked over and over from the start of the battle, when there is no dialog yet, hence the
        // null checks.
        const Object* result = FindInScene("LevelCompleteDialog");
        const Object* mark =
            result ? result->Find("Dialog/GoalData/GoalDetail/Viewport/Content/LevelDialogGoalItem/Complete") : nullptr;
        return mark && mark->IsActiveInHierarchy();
    };
    EXPECT_TRUE(game.Until(isTicked));
}

TEST(BattleFlow, ABossFallsBeforeTheResultCoversHim) {
    LevelGame game;
    game.AddGoal("win", {TimeGoal("win", 1)});
    game.Start();
    const Entity boss = game.Humans().front();
    // Makes an ordinary human count as a boss, whose fall the result has to wait for.
    World::Current().Add(boss, Hero{});
    game.Kill({boss});
    EXPECT_TRUE(game.Until([] { return LevelAttempt::Current().IsDecided; }));
    const auto isResultShown = [] { return !Game::HUD->DialogRoot->Children().empty(); };
    // The battle is decided, but for these 45 frames no dialog may cover the boss. After that it
    // has to come all the same.
    game.Frames(45);
    EXPECT_FALSE(isResultShown());
    EXPECT_TRUE(game.Until(isResultShown, 60));
}

} // namespace
} // namespace Dusktide
